namespace Sixfold.Game.Data;

/// <summary>A case that a won match may bring.</summary>
public struct WINCaseData
{
    public ChestSetting chest;

    /// <summary>Its weight in the draw.</summary>
    public int dropChance;
}
