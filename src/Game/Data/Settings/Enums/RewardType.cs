namespace Sixfold.Game.Data;

/// <summary>How content names a reward. Kinds of things to win are those of the catalogue: <see cref="DBItemType"/>.</summary>
public enum RewardType
{
    None = 0,
    Item = 1,
    Resource = 2,
}
