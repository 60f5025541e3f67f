namespace Sixfold.Game.Data;

public enum RewardType
{
    None = 0,
    Item = 1,
    Resource = 2,
}
