namespace Sixfold.Game.Data;

public sealed class GrindMapLevel
{
    public GrindMapReward rewards = new();

    public GrindMapReward Rewards => rewards;
}
