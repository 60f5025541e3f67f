using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Match;

public sealed class ZombieTests
{
    /// <summary>Alone and without a server, through the first level of the map.</summary>
    [Fact]
    public void Waves_come_until_the_last_zombie_falls()
    {
        using var game = new PlayerGame();
        game.GiveFirstItems();
        game.World.LayViews();
        GameSettings.is_offline_mode = true;
        var ends = new List<object?>();
        App.Instance.Subscribe(NotificationType.ShowView, (_, sent) =>
        {
            if (sent is ShowViewNotificationParams { ViewName: ViewName.ZombieRewardScreen } view)
                ends.Add(view.Data);
        });
        App.Instance.Get<NetService>()!.ConnectAndJoinRandomRoom((int)SceneIds.ZombieGameLevels.Zombie, (int)GameModes.Zombie, null);

        var (most, steps, patience) = (0, 0, new Patience(60));
        var stands = new HashSet<Vector3>();
        while (ends.Count == 0)
        {
            // The ground that they walk on is laid in the background, which takes its own time.
            Assert.True(patience.Lasts(), "The match never ended.");
            steps++;
            game.World.Step(0.03f);
            var alive = game.World.FindAll<ZombieController>().FindAll(zombie => zombie.Get<Health>()!.IsAlive());
            most = Math.Max(most, alive.Count);
            // They live for a second each.
            if (steps % 33 != 0 || alive.Count == 0)
                continue;
            alive[0].Get<Health>()!.ImmediateDeath();
            stands.Add(game.World.Find<LocalPlayer>()!.Transform.Position);
        }

        Assert.Equal(3, most);
        Assert.Contains(stands, at => Vector3.Distance(at, new Vector3(12.5f, 0, -6)) < 1);
        Assert.Equal([true, 12, 0], Assert.IsType<object[]>(Assert.Single(ends)));
    }

    /// <summary>Otherwise the player waits for the wave forever.</summary>
    [Fact]
    public void Every_wave_has_places_to_come_from()
    {
        using var world = new World();
        var map = world.Content.Load<SceneObject>("Match/Quarantine")!;
        var groups = map.GetAllInChildren<SpawnPoint>().ConvertAll(static place => place.Grouping);
        foreach (var level in map.GetAllInChildren<ZombieGameMode>(evenInactive: true))
            Assert.Empty(Enumerable.Range(1, level.TotalWavesCount).Except(groups));
    }

    /// <summary>Up there he would only wait for each wave to end. So he leaps from what one can climb towards what is higher than their hands get.</summary>
    [Fact]
    [Provokes("Can't inject")]
    [Provokes("App.Initialize has not run")]
    public void Nobody_leaps_out_of_the_zombies_reach()
    {
        const float hands = 2.3f;
        const float sprint = 5.7f;
        using var world = new World();
        world.Content.Load<SceneObject>("Match/Quarantine")!.Copy();
        world.Step(0.02f);
        var (roof, awning, well, van) = (new Vector3(-15.8f, 4.2f, 4), new Vector3(-15.9f, 5.3f, -2.3f), new Vector3(0.9f, 1.2f, 0), new Vector3(7, 2.3f, 13.8f));
        (Vector3 From, Vector3 To)[] leaps =
        [
            (roof, new(-17, 0, 8.2f)), (roof with { X = -8 }, new(-3.6f, 0, 4.2f)), (awning, new(-17.6f, 0, -7.2f)), (well, Vector3.Zero),
            (van, new(5.6f, 0, 17.8f)),
        ];
        foreach (var (from, to) in leaps)
        {
            var runner = new SceneObject("Runner").Add<CharacterMover>();
            runner.Position = from;
            for (var i = 0; i < 10; i++)
                world.Step(0.02f);
            runner.Velocity = Steer();
            Assert.True(runner.Jump(4.6f), $"Nobody stands at {from}");
            for (var i = 0; i < 100; i++)
            {
                runner.Guidance = Steer();
                world.Step(0.02f);
            }
            Assert.True(runner.Position.Y < hands || (Navigation.Nearest(runner.Position, hands, out var ground) && Navigation.IsReachable(Vector3.UnitX * 3, ground)), $"Somebody stands at {runner.Position}");
            runner.Owner.Destroy();

            Vector3 Steer()
            {
                var way = (to - runner.Position) with { Y = 0 };
                return way * Math.Min(sprint / way.Length(), 5);
            }
        }
    }
}
