namespace Sixfold.Game.Match;

/// <summary>How a match changes its players' league scores. Beating a stronger team earns more.</summary>
internal static class LeagueChange
{
    private const float Most = 16;
    private const float Scale = 400;

    /// <summary>The other team's strength is counted for three players, however many it has.</summary>
    private const float TeamSize = 3;

    /// <summary>Writes each participant's change into the record.</summary>
    /// <param name="infos">Both teams.</param>
    /// <param name="points">Of team 0 and team 1.</param>
    public static void Enter(IReadOnlyCollection<PlayerGameInfo> infos, int[] points)
    {
        foreach (var info in infos)
        {
            var (own, other) = (points[info.team], points[1 - info.team]);
            var result = own > other ? 1 : own == other ? 0.5f : 0;
            var enemies = infos.Where(enemy => enemy.team != info.team).Sum(static enemy => (float)enemy.leagueScores);
            var expected = 1 / (1 + MathF.Pow(10, (enemies / TeamSize - info.leagueScores) / Scale));
            var change = (int)MathF.Ceiling((result - expected) * Most);
            if (result == 0)
                info.removeLeagueOnLoose = change;
            else
                info.addLeagueOnWin = change + (own != 0 && result == 1 ? 1 : 0);
        }
    }
}
