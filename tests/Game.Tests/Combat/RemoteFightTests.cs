using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Combat;

/// <summary>Two players, each at his own client, see one and the same fight.</summary>
[Collection(nameof(Alone))]
public sealed class RemoteFightTests(TestServer server) : IClassFixture<TestServer>
{
    private const int Kestrel = 15;

    [Fact]
    public void Shots_harm_deaths_and_new_lives_are_the_same_at_both_clients()
    {
        using var players = new OnlinePlayers(server);
        players.EnterRoom("remote fight");
        foreach (var player in players.All)
            player.Do(_ => PhotonPool.StaticReinitPool());
        var shooter = players.First.Do(_ => Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.ViewID);
        var target = players.Second.Do(_ => Network.Create("Characters/Match/Player", new Vector3(0, 0, -10), Quaternion.Identity)!.ViewID);
        players.Until(_ => Network.FindView(shooter)?.Get<Inventory>() is { IsObjectActive: true } && Network.FindView(target)?.Get<Inventory>() is { IsObjectActive: true });
        foreach (var player in players.All)
        {
            player.Do(_ =>
            {
                Arm(shooter, team: 0);
                Arm(target, team: 1);
            });
        }
        var badges = new List<PlayerPlayingEvent>();
        players.First.Do(_ =>
        {
            NamedEvents.Register(Network.FindView(shooter)!.Owner, CharacterEvents.PlayerPlaying, (PlayerPlayingEvent badge, object? _) => badges.Add(badge));
            Network.FindView(shooter)!.Get<LocalLookSource>()!.Target = Network.FindView(target)!.Owner.FindDeep("ChestBox");
        });
        players.Second.Do(_ => Network.FindView(target)!.Get<CharacterRespawner>()!.PositioningMode = PositioningMode.None);

        // The second sees the gun of the first flash, and both count the same wounds.
        var hasSeenFire = false;
        players.Until(_ =>
        {
            if (Network.FindView(shooter)!.IsMine)
                Network.FindView(shooter)!.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start();
            else
                hasSeenFire |= Network.FindView(shooter)!.Owner.FindDeep("MuzzleFlash") is { IsActiveInHierarchy: true };
            return !Health(target).IsAlive() && Network.FindView(target)!.Owner.Layer == World.Current.Content.LayerOf("Ragdoll");
        });
        Assert.True(hasSeenFire);
        Assert.Single(badges);
        Assert.All(players.All, player => Assert.Equal(100, player.Do(_ => Health(shooter).HealthValue)));

        players.Second.Do(_ => Health(target).Get<CharacterRespawner>()!.Respawn());
        players.Until(_ => Health(target).IsAlive() && Network.FindView(target)!.Get<Inventory>()!.Held is not null);
        Assert.All(players.All, player => Assert.Equal(100, player.Do(_ => Health(target).HealthValue)));

        // Nobody harms him right after his return, and only he himself can say that he was healed.
        players.First.Do(_ => Health(target).Damage(60));
        players.Until(_ => !Health(target).IsTimerInvincible);
        players.First.Do(_ =>
        {
            Health(target).Damage(30);
            Network.FindView(target)!.Call("HealRPC", CallTarget.All, 50f);
        });
        players.Until(_ => Health(target).HealthValue == 70);
    }

    private static CharacterHealth Health(int id) => Network.FindView(id)!.Get<CharacterHealth>()!;

    private static void Arm(int id, int team)
    {
        var character = Network.FindView(id)!;
        var info = new PlayerGameInfo { id = id, team = team };
        info.idWeaponUpgrades.Add(Kestrel);
        character.Get<UserInfoTraker>()!.Init(info);
        character.Get<CharacterLoadout>()!.LoadWeapons();
        character.Get<CharacterLoadout>()!.LoadGrenades();
    }
}
