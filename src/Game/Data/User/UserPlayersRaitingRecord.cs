namespace Sixfold.Game.Data;

/// <summary>A player's row in a leaderboard, as it was last shown.</summary>
public sealed class UserPlayersRaitingRecord : WriteableDBRecord
{
    [DBField("statValue")] public int statValue;

    /// <summary>From 0.</summary>
    [DBField("position")] public int position;

    /// <summary>Places won with the last move; below 0 for places lost.</summary>
    [DBField("deltaPosition")] public int deltaPosition;

    [DBField("playerName")] public string playerName = "";
    [DBField("playerId")] public string playerId = "";

    /// <summary>A <see cref="LeaderboardType"/>.</summary>
    [DBField("recordType")] public int recordType;
}
