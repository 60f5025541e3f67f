using System.Diagnostics;
using System.Numerics;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>Plays whole matches without a window, faster than they last: five bots, and a player whom a bot's tree steers.</summary>
public static class Rehearsal
{
    /// <param name="scene">A level, such as "Farm".</param>
    /// <param name="matches">How many, one after the other.</param>
    /// <param name="seed">The same gives the same chances.</param>
    public static IEnumerable<MatchReport> Play(string scene, int matches, int seed = 1)
    {
        for (var i = 0; i < matches; i++)
            yield return PlayOne(scene, seed + i);
    }

    /// <param name="scene">A level.</param>
    /// <param name="seed">The same gives the same chances.</param>
    /// <param name="rank">Of the room.</param>
    /// <param name="skill">How well the player plays; null for as well as a bot.</param>
    /// <param name="form">The player's form at the start, by which the bots are set.</param>
    internal static MatchReport PlayOne(string scene, int seed, int rank = 1, Skill? skill = null, int form = 0)
    {
        var report = new MatchReport();
        var clock = Stopwatch.StartNew();
        using (var game = new RehearsalWorld(scene, seed, rank: rank, form: form))
        {
            Run(game, report, skill);
            report.Errors.AddRange(game.Errors);
        }
        report.Duration = clock.Elapsed.TotalSeconds;
        return report;
    }

    private static void Run(RehearsalWorld game, MatchReport report, Skill? skill)
    {
        var match = GameModeManager.CurrentGameMode ?? throw new InvalidOperationException("The level has no rules to be played by.");
        // The room's clock goes by real time, which here is far too slow.
        var framesASecond = (int)MathF.Round(1 / RehearsalWorld.Frame);
        for (var i = 0; i < GameSettings.Instance.GamePlayDuration / RehearsalWorld.Frame; i++)
        {
            game.Step();
            Attend(match, report, skill);
            report.Points = match.TeamPoints;
            if (i % framesASecond == 0)
                report.Leads.Add(report.Points[0] - report.Points[1]);
        }
        if (match.GetOwnerPlayer() is { } player)
            report.Player = (player.killCount, player.deathCount, report.Points[player.team] - report.Points[1 - player.team]);
        foreach (var zone in game.World.FindAllByTag("BattleZone"))
        {
            var place = zone.Transform.Position;
            report.Zones[zone.Name] = (place, report.Hits.Count(hit => Vector3.Distance(hit.To, place) < 10));
        }
    }

    /// <summary>Watches everyone who has come, and steers the player.</summary>
    internal static void Attend(BaseGameMode match, MatchReport report, Skill? skill = null)
    {
        foreach (var info in match.playerGameInfos)
        {
            if (info.GetPhotonView()?.Owner is not { } fighter || fighter.Get<Witness>() is not null || fighter.Get<Health>() is not { MaxHealthValue: > 0 })
                continue;
            fighter.Add<Witness>().Watch(report);
            fighter.Add<Bearing>().Watch(report.Looks);
            if (!info.IsBot)
                Autopilot.Steer(fighter, skill);
        }
    }
}
