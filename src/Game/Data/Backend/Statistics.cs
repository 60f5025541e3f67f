namespace Sixfold.Game.Data;

/// <summary>The numbers by which the backend ranks players.</summary>
public static class Statistics
{
    public const string Rating = "Leaderboard", LeaguePoints = "LeaderboardLeagues";
}
