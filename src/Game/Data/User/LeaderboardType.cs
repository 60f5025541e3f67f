namespace Sixfold.Game.Data;

/// <summary>The boards that players are ranked on.</summary>
public enum LeaderboardType
{
    Global = 0,
    Friends = 1,
    League = 2,
}
