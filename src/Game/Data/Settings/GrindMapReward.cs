namespace Sixfold.Game.Data;

/// <summary>What winning a level of a zombie map pays.</summary>
public sealed class GrindMapReward
{
    public int softCurrency;
    public int hardCurrency;

    public int SoftCurrency => softCurrency;

    public int HardCurrency => hardCurrency;
}
