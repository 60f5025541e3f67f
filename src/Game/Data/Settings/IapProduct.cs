using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A product for real money as a card shows it. Only for whoever builds on the game, which itself uses <c>StoreProduct</c>.</summary>
public sealed class IapProduct
{
    public bool bestValue;
    public int count;
    public Sprite? icon;
    public bool mostPopular;
    public string productName = "";

    [Authored] private string productId = "";

    public string ProductID => productId;

    public override string ToString() => productName;
}
