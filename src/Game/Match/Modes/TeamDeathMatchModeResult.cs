namespace Sixfold.Game.Match;

/// <summary>What the standings show.</summary>
public sealed class TeamDeathMatchModeResult
{
    /// <summary>Of team 0 and team 1.</summary>
    public int[] TeamPoints = [0, 0];

    /// <summary>The match's own list: it goes on changing.</summary>
    public IReadOnlyList<PlayerGameInfo> PlayersInfos = [];
}
