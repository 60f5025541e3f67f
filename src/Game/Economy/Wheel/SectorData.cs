using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>A sector of the wheel.</summary>
public abstract class SectorData
{
    /// <summary>Says how it looks.</summary>
    public ItemRarity rarity;

    public abstract SectorPrizeType type { get; }
}
