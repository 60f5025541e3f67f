/*
 * Plays two clients against a server over a slowed line and counts the frames between a foe's last
 * hit and his fall on the shooter's screen. `Run` steps the shooter's client on its own thread,
 * while `Return` steps the foe's client on a second one until `isOver` is set. `FindFoe` and
 * `IsDown` look at the foe as the shooter's world shows him.
 */
using System.Numerics;
using Sixfold.Game.Combat;
using Sixfold.Game.Match;
using Sixfold.Online;
using Sixfold.Rehearsal;
using Sixfold.Server.Tests;

namespace Sixfold.Bench;

/// <summary>How long a foe still stands before the player who has shot him, where both need 80 milliseconds to the server and back.</summary>
public sealed class DistantFoeFigures : IFigure
{
    private const int Deaths = 8;

    /// <summary>A weapon upgrade whose hits may take so much.</summary>
    private const int Gun = 15;
    private const float Harm = 25;

    public string Name => "distant foe";

    public IEnumerable<Measure> Run()
    {
        using var server = new MeasuredServer();
        // 40 milliseconds each way make the 80 there and back.
        using var line = new BadNetwork(server.Port) { Delay = 40, Trouble = 0.02 };
        var isOver = false;
        var foe = new Thread(() => Return(server, line.Address, () => isOver));
        var frames = new List<int>();
        using (var game = server.Join(0, line.Address))
        {
            foe.Start();
            while (frames.Count < Deaths)
            {
                Step(game);
                // Waits for a foe who can be hurt and has got up again. If the body still lay from
                // the last death, the count below would end at 0.
                if (FindFoe() is not { IsTimerInvincible: false } health || !health.IsAlive() || IsDown(health))
                    continue;
                // All hits fall between two frames, so the count starts at the deadly one, however
                // many it takes.
                while (health.IsAlive())
                    health.Damage(Harm, default, Vector3.UnitZ, 1, 1, 0, Gun, GameModeManager.CurrentGameMode!.GetOwnerPlayer()!.GetPhotonView()!.Owner);
                var passed = 0;
                for (; !IsDown(health); passed++)
                    Step(game);
                frames.Add(passed);
            }
        }
        // Set once the shooter's client is gone. The join then keeps the server and the line alive
        // until the foe's client has left them.
        isOver = true;
        foe.Join();
        // Two frames are about 33 ms, less than the 80 ms to the server and back, so the fall
        // can't wait for an answer.
        yield return new Measure("distant foe: frames from his last hit to his fall, at worst", frames.Max(), 2, "");
    }

    /// <summary>The enemy's own client, on which the enemy comes back after each death.</summary>
    private static void Return(MeasuredServer server, ServerAddress way, Func<bool> isOver)
    {
        using var game = server.Join(1, way);
        while (!isOver())
        {
            Step(game);
            if (GameModeManager.CurrentGameMode?.GetOwnerPlayer()?.GetPhotonView()?.Owner is { } own && own.Get<Autopilot>() is null && own.Get<LocalPlayer>() is { IsReady: true })
                Autopilot.Steer(own);
        }
    }

    /// <summary>The other player's character, once it is armed.</summary>
    private static Health? FindFoe() =>
        GameModeManager.CurrentGameMode?.GetOwnerPlayer()?.GetPhotonView()?.Get<LocalPlayer>() is { IsReady: true } own
            ? own.World.FindAll<LocalPlayer>().Find(other => other != own && other.IsReady)?.Get<Health>()
            : null;

    /// <summary>
    /// Looks at the body, not the health: a foe may be dead by `IsAlive` and still stand, and that
    /// gap is what is measured.
    /// </summary>
    private static bool IsDown(Health health) => health.Get<AnimatorMonitor>()!.body!.GetFloat("Dead") == 1;

    /// <summary>
    /// Sleeps so that game time keeps near real time, in which the line's delay passes.
    /// </summary>
    private static void Step(RehearsalWorld game)
    {
        game.World.Step(1 / 60f);
        Thread.Sleep(16);
    }
}
