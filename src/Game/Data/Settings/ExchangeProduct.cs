using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>An exchange of currencies as a card shows it. Only for whoever builds on the game, which itself uses <c>ResourceProductSettings</c>.</summary>
public sealed class ExchangeProduct
{
    public bool bestValue;
    public Sprite? icon;
    public bool mostPopular;
    public string productName = "";

    public override string ToString() => productName;
}
