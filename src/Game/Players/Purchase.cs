using Sixfold.Game.Data;

namespace Sixfold.Game.Players;

/// <summary>Anything that is sold for the game's own money: the price is taken and the goods are given in one step, or neither.</summary>
/// <param name="canBeHad">
/// Asked again before money is taken, since the player may have bought the same thing elsewhere while buying the missing money.
/// </param>
/// <param name="give">Runs inside the step that takes the price.</param>
internal sealed class Purchase(MoneyType currency, int price, Func<bool> canBeHad, Action give)
{
    /// <summary>What is sold, where it is an item of the catalogue: those who follow the player's purchases hear of it.</summary>
    public (ItemRecord Item, int Count)? Goods { private get; init; }

    /// <summary>Sells an item as the catalogue prices it, once, or again and again what is used up.</summary>
    public static Purchase Of(ItemRecord item, int count = 1) =>
        new(item.MoneyType, item.Cost, () => !item.isHidden && !Belongings.IsDuplicate(item), () => Belongings.Give(item, count)) { Goods = (item, count) };

    /// <summary>Exchanges one currency of the game for another.</summary>
    public static Purchase Of(ResourceProductSettings exchange, IPlayerDataService player) =>
        new(exchange.BuyCurrency, exchange.BuyCount, static () => true, () => player.AddCurrency(exchange.SellCurrency, exchange.SellCount));

    /// <summary>Sells an item that a player has once. What is used up comes with its first charges: more are sold elsewhere.</summary>
    public static Purchase OfFirst(ItemRecord item)
    {
        var charges = Math.Max(1, item.cardCost);
        return new(item.MoneyType, item.Cost, () => !item.isHidden && !UserDBManager.userInventory.HasItem(item.id), () => Belongings.Give(item, charges)) { Goods = (item, charges) };
    }

    /// <summary>Buys at once. False, and nothing has changed, when it can't be had or the money isn't there.</summary>
    public bool TryBuy()
    {
        var isBought = false;
        UserDBManager.SaveTogether(() =>
        {
            if (price < 0 || !canBeHad() || !UserDBManager.user.TrySpentResources(currency, price))
                return;
            give();
            if (Goods is var (item, count))
                UserDBManager.user.TellPurchase(item.id, price, count);
            isBought = true;
        });
        return isBought;
    }

    /// <summary>Buys, and if money is missing offers it to the player first.</summary>
    /// <param name="onBought">Called once the player has the goods, which may be much later, or never when the player declines.</param>
    /// <returns>False when money is missing and the player is being asked.</returns>
    public bool Start(IPlayerDataService player, Action onBought) => player.IsEnoughResources(currency, price, true, isEnough =>
    {
        if (isEnough && TryBuy())
            onBought();
    });
}
