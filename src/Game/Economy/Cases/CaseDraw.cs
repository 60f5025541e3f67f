using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Economy;

/// <summary>Decides what a case brings, before the film shows it.</summary>
internal static class CaseDraw
{
    /// <summary>The weapon that the lobby's first walk goes on with.</summary>
    private const int FirstWeapon = 439;

    private static readonly PerWorld<CaseDrop?> last = new();

    /// <summary>What the last case brought, for a caller that let the store open it.</summary>
    public static CaseDrop? Last => last.Value;

    /// <summary>
    /// Opens a case that the player pays for. If the player owns one, it is used up with the price, or there would be one more each time.
    /// </summary>
    /// <inheritdoc cref="Settle" path="/param"/>
    public static CaseDrop Open(ChestRecord box, IapProductsSettings products, int count = 1)
    {
        CaseDrop? drop = null;
        UserDBManager.SaveTogether(() =>
        {
            UserDBManager.userInventory.RemoveItem(box.idItem, 1, false);
            drop = Settle(box, products, count);
        });
        return drop!;
    }

    /// <summary>
    /// Draws a thing and gives it, or its gold when the player has it. Call it inside the step that books what the case was earned or paid
    /// with, so that no moment has one without the other.
    /// </summary>
    /// <param name="count">Of several cases one is drawn from, and the others go into storage.</param>
    public static CaseDrop Settle(ChestRecord box, IapProductsSettings products, int count = 1)
    {
        // A player who pays for another case during the first walk gets what that case's own table promises.
        var isFirstWalk = !UserDBManager.user.Current.isMetaTutorialFinished && box.ChestType == ChestType.RarityChest;
        // What the catalogue lacks has no card to stop on.
        var loot = box.Loot.FindAll(static entry => DBManager.itemTable.GetRecordById<ItemRecord>(entry.itemId) is not null);
        if (isFirstWalk)
            foreach (var entry in loot.Where(static entry => entry.itemId != FirstWeapon))
                entry.dropChance = 0;
        var drawn = Draw(loot);
        var item = DBManager.itemTable.GetRecordById<ItemRecord>(drawn.itemId)!;
        // A new player who begins the walk again gets the same weapon once more, instead of gold for it.
        var gold = Belongings.IsDuplicate(item) && (!isFirstWalk || item.ItemType == DBItemType.WeaponSkin) ? ResalePrice.Of(item, products) : 0;
        UserDBManager.SaveTogether(() =>
        {
            if (gold > 0)
                UserDBManager.user.AddCurrency(MoneyType.HardCurrency, gold, true);
            else
                Belongings.Give(item, drawn.count);
            if (count > 1 && box.item is { } others)
                Belongings.Give(others, count - 1);
        });
        if (gold > 0)
            GameSettings.Instance.FlyLater(MoneyType.HardCurrency, gold);
        else if (item.Money is not MoneyType.None and var money)
            GameSettings.Instance.FlyLater(money, drawn.count);
        return last.Value = new CaseDrop(box.id, drawn, item, gold);
    }

    /// <summary>One of them, as often as its weight says.</summary>
    public static ChestItem Draw(List<ChestItem> loot)
    {
        var left = loot.Sum(static entry => entry.dropChance) * URandom.core.value;
        foreach (var entry in loot)
        {
            if (left < entry.dropChance)
                return entry;
            left -= entry.dropChance;
        }
        return loot[^1];
    }
}
