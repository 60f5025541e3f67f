namespace Sixfold.Game.Economy;

public enum SectorPrizeType
{
    /// <summary>The sector multiplies the bet.</summary>
    BetMultiplier = 0,

    /// <summary>The sector holds a reward.</summary>
    Pack = 1,
}
