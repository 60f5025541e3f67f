using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>An amount of a currency offered for another, or for real money.</summary>
public sealed class ResourceProductSettings
{
    /// <summary>The store's product; blank when it is paid with a currency of the game.</summary>
    public string productId = "";

    public string DisplayName = "";

    /// <summary>What the player gets.</summary>
    public MoneyType SellCurrency;

    public int SellCount;

    /// <summary>What the player pays.</summary>
    public MoneyType BuyCurrency;

    public int BuyCount;
    public ShopItemType Type;
    public Sprite? Icon;
}
