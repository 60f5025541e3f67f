using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>An offer for a limited time, sold as a product of the store.</summary>
public sealed class OfferInfo : IAPItem
{
    /// <summary>Its name in the player's purchases: never empty, never used again.</summary>
    public string offerID = "";

    public int sortingOrder;

    /// <summary>Its small card in the lobby.</summary>
    public SceneObject? miniPrefab;

    /// <summary>The whole offer.</summary>
    public SceneObject? fullPrefab;

    /// <summary>The lowest rank that sees it.</summary>
    public int rank;

    /// <summary>Can be bought once only.</summary>
    public bool disposable;

    public int softCurrency;
    public int hardCurrency;
    public int keysCurrency;
    public List<InventoryOfferItem> inventoryItems = [];
    public UDateTime startDate = new();
    public UDateTime endDate = new();

    [Authored] private string productId = "";

    public string ProductID => productId;

    /// <summary>What it holds of each currency, in the order of display.</summary>
    public IEnumerable<(MoneyType Type, int Count)> Money =>
        new[] { (MoneyType.SoftCurrency, softCurrency), (MoneyType.HardCurrency, hardCurrency), (MoneyType.KeysCurrency, keysCurrency) }.Where(one => one.Item2 > 0);
}
