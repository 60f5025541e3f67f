/*
 * Holds the reward pack of a sector that doesn't multiply the bet.
 */
using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <inheritdoc cref="SectorPrizeType.Pack"/>
public sealed class SectorItemData : SectorData
{
    public RewardPack prize;

    public override SectorPrizeType type => SectorPrizeType.Pack;
}
