using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Combat;

/// <summary>What the first player sees of the second, over lines that take their time.</summary>
[Collection(nameof(Alone))]
public sealed class DistantFoeTests(PatientServer server) : IClassFixture<PatientServer>
{
    private const int Ember = 6;
    private const int Kestrel = 15;
    private const float Harm = 20;

    private static readonly Vector3 Start = new(0, 0, -10);

    [Fact]
    public void A_runner_falls_with_the_last_hit_lies_there_and_rises_where_he_returns()
    {
        using var line = new BadNetwork(server.Server.Address.Port) { Delay = 60 };
        using var players = new OnlinePlayers(server) { Way = line.Address };
        var id = Begin(players);
        players.Second.Do(_ =>
        {
            Find(id).Get<PlayerInput>()!.Enabled = false;
            Find(id).Get<CharacterLocomotion>()!.InputVector = new Vector2(0, 1);
        });
        players.Until(_ => Find(id).Transform.Position.Z < Start.Z - 8);

        var (falls, deaths) = (0, 0);
        var place = players.First.Do(_ =>
        {
            NamedEvents.Register(Find(id).Owner, CharacterEvents.Fall, (Vector3 _, SceneObject? _) => falls++);
            NamedEvents.Register(Find(id).Owner, CharacterEvents.Death, (Vector3 _, Vector3 _, SceneObject? _) => deaths++);
            Hit(id, times: 5);
            Assert.Equal((true, 1, 0), (IsDown(id), falls, deaths));
            return Find(id).Transform.Position;
        });
        players.Until(_ => IsDeclaredDead(id));
        Assert.Equal((1, 1), (falls, deaths));
        // The body slides on a little, but doesn't follow the victim, who runs on until hearing of the hit.
        var way = players.First.Do(_ => Vector3.Distance(place, Find(id).Transform.Position));
        Assert.InRange(way, 0.1f, 1.2f);

        players.Second.Do(_ => Find(id).Get<CharacterRespawner>()!.Respawn());
        var hasLivedLying = false;
        players.Until(_ =>
        {
            if (Find(id).IsMine || IsDown(id))
            {
                hasLivedLying |= !Find(id).IsMine && Find(id).Get<Health>()!.IsAlive();
                return Find(id).IsMine;
            }
            Assert.InRange(Vector3.Distance(Find(id).Transform.Position, Start), 0, 1);
            return true;
        });
        Assert.True(hasLivedLying);
    }

    /// <summary>The first player counts less health than the second has.</summary>
    [Theory]
    [InlineData(false, 0.9f, 1.2f)]
    [InlineData(true, 0, 0.8f)]
    public void Who_lives_after_all_stands_up_again(bool takesMedkit, float least, float most)
    {
        using var players = new OnlinePlayers(server);
        var id = Begin(players);
        var deaths = 0;
        var fallen = players.First.Do(_ =>
        {
            var health = Find(id).Get<Health>()!;
            NamedEvents.Register(health.Owner, CharacterEvents.Death, (Vector3 _, Vector3 _, SceneObject? _) => deaths++);
            health.HealthAttribute!.Value = Harm / 2;
            Hit(id);
            Assert.True(IsDown(id));
            return Time.Now;
        });
        players.Until(_ => !Find(id).IsMine || Find(id).Get<Health>()!.HealthValue == 100 - Harm);
        if (takesMedkit)
            players.Second.Do(_ => Find(id).Get<Health>()!.Heal(Harm));
        players.Until(_ => !IsDown(id));
        Assert.InRange(players.First.Do(_ => Time.Now) - fallen, least, most);
        Assert.Equal(0, deaths);
    }

    /// <summary>Only a foe who was hurt before, and has a medkit ready, may have used one.</summary>
    [Theory]
    [InlineData(10, 2 * Harm)]
    [InlineData(40, 2 * Harm)]
    [InlineData(40, 3 * Harm)]
    [InlineData(100, 2 * Harm)]
    public void Who_heals_in_the_moment_of_his_last_hit_keeps_standing(int delay, float lastHarm)
    {
        using var line = new BadNetwork(server.Server.Address.Port) { Delay = delay };
        using var players = new OnlinePlayers(server) { Way = line.Address };
        var id = Begin(players);
        var falls = 0;
        players.First.Do(_ =>
        {
            NamedEvents.Register(Find(id).Owner, CharacterEvents.Fall, (Vector3 _, SceneObject? _) => falls++);
            Hit(id, times: 3);
        });
        players.Until(_ => HealthOf(id) == 100 - 3 * Harm);
        for (var i = 0; i < 20; i++)
            players.Step();

        players.Second.Do(_ => Find(id).Get<Health>()!.Heal(50));
        players.First.Do(_ => Hit(id, harm: lastHarm));
        players.Until(_ => HealthOf(id) == 90 - lastHarm);
        Assert.Equal(0, falls);

        // The next medkit takes a while.
        players.First.Do(_ =>
        {
            Hit(id, times: 3);
            Assert.Equal((true, 1), (IsDown(id), falls));
        });
    }

    /// <summary>Neither has heard of the other's last hit when he hits, though the second's line or program may have stood still for some time.</summary>
    [Theory]
    [InlineData(Kestrel, 0.05, true)]
    [InlineData(Kestrel, 0.8, true)]
    [InlineData(Ember, 0.05, false)]
    public void Of_two_who_shoot_each_other_the_first_lives_but_a_grenade_bursts_all_the_same(int laterWeapon, double pause, bool isFirstAlive)
    {
        using var line = new BadNetwork(server.Server.Address.Port) { Delay = 60 };
        using var players = new OnlinePlayers(server) { Way = line.Address };
        var second = Begin(players);
        var first = players.First.Do(static _ => Own.ViewID);
        players.First.Do(_ => Hit(second, times: 5, weapon: Kestrel));
        players.Frozen.Add(players.Second);
        Run(players, pause);
        players.Frozen.Clear();
        players.Second.Do(_ =>
        {
            // He still believes himself unhurt, and says so.
            Find(second).Call("SendHealthValueRPC", CallTarget.Others, 100f, 100f, 100f);
            Hit(first, times: 5, weapon: laterWeapon);
            Assert.True(IsDown(first));
        });
        players.Until(_ => IsDeclaredDead(second) && IsDeclaredDead(first) != isFirstAlive && IsDown(first) != isFirstAlive);
        Run(players, 0.5);
        Assert.All(players.All, player => Assert.Equal(isFirstAlive, player.Do(_ => Find(first).Get<Health>()!.IsAlive())));
        Assert.Equal(isFirstAlive ? 100 : 0, players.First.Do(_ => HealthOf(first)));
    }

    /// <summary>The first player counts less health than the second has, so he sees him fall.</summary>
    [Fact]
    public void Shots_of_one_who_lives_after_all_count()
    {
        using var players = new OnlinePlayers(server);
        var second = Begin(players);
        var first = players.First.Do(_ =>
        {
            Find(second).Get<Health>()!.HealthAttribute!.Value = Harm / 2;
            Hit(second, weapon: Kestrel);
            Assert.True(IsDown(second));
            return Own.ViewID;
        });
        players.Until(_ => HealthOf(second) == (Find(second).IsMine ? 100 - Harm : 0));
        players.Second.Do(_ => Hit(first, times: 5, weapon: Kestrel));
        players.Until(_ => IsDeclaredDead(first), patience: 3);
        Assert.True(players.Second.Do(_ => Find(second).Get<Health>()!.IsAlive()));
    }

    [Fact]
    public void A_medkit_that_was_not_enough_raises_nobody()
    {
        using var line = new BadNetwork(server.Server.Address.Port) { Delay = 60 };
        using var players = new OnlinePlayers(server) { Way = line.Address };
        var id = Begin(players);
        players.First.Do(_ => Hit(id, times: 3));
        players.Until(_ => HealthOf(id) == 100 - 3 * Harm);

        var rises = 0;
        players.Second.Do(_ => Find(id).Get<Health>()!.Heal(2 * Harm));
        players.First.Do(_ =>
        {
            NamedEvents.Register(Find(id).Owner, CharacterEvents.Rise, () => rises++);
            Hit(id, times: 4);
        });
        players.Until(_ => IsDeclaredDead(id));
        Assert.Equal(0, rises);
    }

    [Fact]
    public void Both_count_the_same_health_after_a_medkit_under_fire()
    {
        using var line = new BadNetwork(server.Server.Address.Port) { Delay = 60 };
        using var players = new OnlinePlayers(server) { Way = line.Address };
        var id = Begin(players);
        players.First.Do(_ => Hit(id));
        players.Until(_ => HealthOf(id) == 100 - Harm);

        // Full before the hit, or wounded anew after it: each client has its own order.
        players.First.Do(_ => Hit(id));
        players.Second.Do(_ => Find(id).Get<Health>()!.Heal(2 * Harm));
        Assert.Equal(100 - Harm, MostUntil(100 - Harm));

        // Whatever else may set them apart, the victim's own number holds in the end.
        players.First.Do(_ => Find(id).Get<Health>()!.HealthAttribute!.Value = 100);
        players.Until(_ => HealthOf(id) == 100 - Harm, patience: 5);

        // Numbers that the victim sends before knowing of a hit don't undo that hit.
        players.First.Do(_ =>
        {
            Find(id).Call("GetHealthValueRPC", CallTarget.Others);
            Hit(id);
        });
        Assert.Equal(100 - 2 * Harm, MostUntil(100 - 2 * Harm));

        // What the shooter counts at most, until both count this and a moment longer.
        float MostUntil(float health)
        {
            var most = 0f;
            players.Until(_ =>
            {
                if (!Find(id).IsMine)
                    most = Math.Max(most, HealthOf(id));
                return HealthOf(id) == health;
            });
            Run(players, 0.3, () => most = Math.Max(most, players.First.Do(_ => HealthOf(id))));
            return most;
        }
    }

    [Fact]
    public void A_grenade_bursts_where_it_was_seen_last()
    {
        using var line = new BadNetwork(server.Server.Address.Port) { Delay = 60 };
        using var players = new OnlinePlayers(server) { Way = line.Address };
        var id = Begin(players);
        players.Together(static _ => World.Current.Content.Load<SceneObject>("Effects/ManagerFX")!.Copy());
        players.Second.Do(_ =>
        {
            var hand = new SceneObject("Hand");
            hand.SetActive(false);
            var item = hand.Add<GrenadeItem>();
            item.fuse = 0.8f;
            Network.Create("Items/Thrown/Grenade", Start + new Vector3(0, 1.5f, -1), Quaternion.Identity, 0)!.Get<Grenade>()!.Throw(new Vector3(0, 4, -9), item, Find(id).Owner);
        });
        Vector3? last = null, burst = null;
        players.Until(_ =>
        {
            if (Find(id).IsMine)
                return true;
            burst = World.Current.Find("Explosion")?.Transform.Position;
            if (burst is null && World.Current.Find<Grenade>() is { } seen)
                last = seen.Transform.Position;
            return burst is not null;
        });
        Assert.InRange(Vector3.Distance(last!.Value, burst!.Value), 0, 0.45f);
    }

    /// <returns>The view of the second player's character.</returns>
    private static int Begin(OnlinePlayers players)
    {
        players.EnterRoom("falls");
        players.Together(static _ =>
        {
            PhotonPool.StaticReinitPool();
            var ground = new SceneObject("Ground") { Layer = World.Current.Content.LayerOf("Map")!.Value };
            ground.Transform.Position = new Vector3(0, -0.5f, 0);
            ground.Add<BoxCollider>().Size = new Vector3(200, 1, 200);
        });
        var id = players.Second.Do(_ =>
        {
            var own = Network.Create("Characters/Match/Player", Start, Quaternion.Identity)!;
            own.Get<CharacterRespawner>()!.PositioningMode = PositioningMode.StartLocation;
            return own.ViewID;
        });
        var shooter = players.First.Do(static _ => Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.ViewID);
        players.Until(_ => Network.FindView(id) is { IsReady: true } && Network.FindView(shooter) is { IsReady: true });
        players.Together(_ =>
        {
            Find(shooter).Get<UserInfoTraker>()!.Init(new PlayerGameInfo { id = shooter, team = 0 });
            Find(id).Get<UserInfoTraker>()!.Init(new PlayerGameInfo { id = id, team = 1 });
        });
        // Each client has asked what the other's character began with. The answers came before these.
        players.Together(static _ => Network.Client.SetPlayerProperties(new Dictionary<string, object?> { ["asked"] = true }));
        players.Until(static _ => Network.Client.CurrentRoom!.Players.All(static player => player.Properties.ContainsKey("asked")));
        players.Together(static _ => Network.Client.SetPlayerProperties(new Dictionary<string, object?> { ["answered"] = true }));
        players.Until(static _ => Network.Client.CurrentRoom!.Players.All(static player => player.Properties.ContainsKey("answered")));
        return id;
    }

    private static PhotonView Own => World.Current.FindAll<PhotonView>().Find(static view => view.IsOwnedByLocalPlayer)!;

    private static void Run(OnlinePlayers players, double seconds, Action? each = null)
    {
        for (var passed = 0.0; passed < seconds; passed += 0.01)
        {
            players.Step();
            Thread.Sleep(10);
            each?.Invoke();
        }
    }

    /// <summary>By the player on whose client this runs.</summary>
    private static void Hit(int id, int times = 1, float harm = Harm, int weapon = Ember)
    {
        for (var i = 0; i < times; i++)
            Find(id).Get<Health>()!.Damage(harm, default, Vector3.UnitZ, 0, 1, 0, weapon, Own.Owner);
    }

    private static PhotonView Find(int id) => Network.FindView(id)!;

    private static bool IsDeclaredDead(int id) => Find(id).Owner.Layer == World.Current.Content.LayerOf("Ragdoll");

    private static float HealthOf(int id) => Find(id).Get<Health>()!.HealthValue;

    private static bool IsDown(int id) => Find(id).Get<AnimatorMonitor>()!.body!.GetFloat("Dead") == 1;
}
