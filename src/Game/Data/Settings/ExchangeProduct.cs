using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>An exchange of currencies as a card shows it.</summary>
public sealed class ExchangeProduct
{
    public bool bestValue;
    public Sprite? icon;
    public bool mostPopular;
    public string productName = "";

    public override string ToString() => productName;
}
