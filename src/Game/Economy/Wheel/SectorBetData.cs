namespace Sixfold.Game.Economy;

/// <inheritdoc cref="SectorPrizeType.BetMultiplier"/>
public sealed class SectorBetData : SectorData
{
    public float multiple;

    public override SectorPrizeType type => SectorPrizeType.BetMultiplier;

    /// <summary>What the player gets back for the bet. Halves are rounded to the even neighbour.</summary>
    public int WinOf(int bet) => (int)Math.Min(Math.Round((decimal)multiple * bet, MidpointRounding.ToEven), int.MaxValue);
}
