using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>The price list of the store that takes no money.</summary>
public sealed class LocalStoreSettings : DataAsset
{
    public string currency = "USD";
    public List<LocalStorePrice> prices = [];
}

public sealed class LocalStorePrice
{
    public string product = "";
    public float price;
}
