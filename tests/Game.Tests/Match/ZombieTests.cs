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
}
