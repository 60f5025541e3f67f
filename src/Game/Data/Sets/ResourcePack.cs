namespace Sixfold.Game.Data;

/// <summary>An amount of a currency; of the type None, a price in words.</summary>
public sealed class ResourcePack
{
    public MoneyType type;
    public int count;
    public string price = "";
}
