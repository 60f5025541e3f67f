using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Hands out what the player is given. Money and things fly to their places in the lobby when those next appear.</summary>
internal static class RewardPacks
{
    public static RewardPack OfMoney(MoneyType type, int count) => new() { type = RewardType.Resource, resource = type, count = count };

    public static void Grant(RewardPack pack, IPlayerDataService player, GameSettings settings)
    {
        if (pack.type == RewardType.Resource)
            Pay(pack.resource, pack.count, player, settings);
        if (pack.Record is not { } item)
            return;
        if (item.ItemType == DBItemType.Resource)
            Pay(item.MoneyType, pack.count, player, settings);
        else if (Belongings.Give(item, pack.count))
            (settings.flyItemId, settings.flyItemCount) = (item.id, pack.count);
    }

    public static string NameOf(RewardPack pack, ILocaleService words) =>
        pack.type == RewardType.Resource ? NameOf(pack.resource, words) : pack.Record is { } item ? NameOf(item, words) : "";

    /// <summary>What a thing is called where it stands among others: a paint with its gun.</summary>
    public static string NameOf(ItemRecord item, ILocaleService words) =>
        item.ItemType == DBItemType.Resource ? NameOf(item.MoneyType, words)
        : DBManager.weaponSkinsTable.GetRecordByItemId(item.id) is { weapon.item: { } weapon } paint ? WeaponPictures.Name(words, weapon, paint)
        : words.GetItemName(item);

    private static string NameOf(MoneyType type, ILocaleService words) => type switch
    {
        MoneyType.SoftCurrency => words.GetString("ids_cash"),
        MoneyType.HardCurrency => words.GetString("ids_gold"),
        MoneyType.KeysCurrency => words.GetString("ids_keys"),
        _ => "",
    };

    private static void Pay(MoneyType type, int count, IPlayerDataService player, GameSettings settings)
    {
        player.AddCurrency(type, count);
        settings.FlyLater(type, count);
    }
}
