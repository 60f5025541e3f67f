using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Combat;

/// <summary>Two players, each at a client of their own, see one and the same fight.</summary>
[Collection(nameof(Alone))]
public sealed class RemoteFightTests(PatientServer server) : IClassFixture<PatientServer>
{
    private const int Kestrel = 15;
    private const int Wren = 21;
    private const int Bulwark = 27;
    private const int Ember = 6;

    [Fact]
    [Provokes("Nobody hears HealRPC")]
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

        // A player can't be harmed right after a respawn, and only the player's own client can report a healing.
        players.First.Do(_ => Hit(30));
        // Near the end of that protection the attacker's client decides, since the clients' timers differ.
        players.Second.Do(_ => Health(target).TimeInvincibleAfterSpawn += 0.3f);
        players.Until(_ => Network.FindView(target)!.IsMine || !Health(target).IsTimerInvincible);
        players.First.Do(_ =>
        {
            Hit(30);
            Network.FindView(target)!.Call("HealRPC", CallTarget.All, 50f);
        });
        players.Until(_ => Health(target).HealthValue == 70);

        // A reported hit counts only as far as it is possible.
        var claims = 0;
        players.Second.Do(_ => Network.FindView(shooter)!.Get<UserInfoTraker>()!.Init(new PlayerGameInfo { id = shooter, team = 1 }));
        Claim(weapon: Kestrel, attacker: shooter);
        players.Second.Do(_ => Network.FindView(shooter)!.Get<UserInfoTraker>()!.Init(new PlayerGameInfo { id = shooter, team = 0 }));
        Claim(weapon: 0, attacker: shooter);
        Claim(weapon: Kestrel, attacker: 0);
        Claim(weapon: Kestrel, attacker: target);
        Assert.Equal(70, players.Second.Do(_ => Health(target).HealthValue));
        Claim(weapon: Kestrel, attacker: shooter);
        Assert.InRange(players.Second.Do(_ => Health(target).HealthValue), 20, 40);

        void Hit(float amount) => Health(target).Damage(amount, default, Vector3.UnitZ, 0, 1, 0, Kestrel, Network.FindView(shooter)!.Owner);

        void Claim(int weapon, int attacker)
        {
            claims++;
            players.First.Do(_ =>
            {
                Network.FindView(target)!.Call("DamageRPC", CallTarget.Others, 1e9f, false, weapon, attacker);
                Network.Client.SetRoomProperties(new Dictionary<string, object?> { [RoomCodes.Reserved] = claims });
            });
            players.Until(_ => Network.Client.CurrentRoom!.Properties.GetValueOrDefault(RoomCodes.Reserved) is int heard && heard == claims);
        }
    }

    /// <summary>The others always see the item that is in the player's hand now.</summary>
    [Fact]
    public void Whatever_he_takes_in_his_hand_the_others_see_it_and_its_shots()
    {
        using var players = new OnlinePlayers(server);
        players.EnterRoom("hands");
        var id = players.First.Do(_ => Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.ViewID);
        players.Until(_ => Network.FindView(id)?.Get<Inventory>() is { IsObjectActive: true });
        players.Together(_ => Arm(id, team: 0));
        players.Until(_ => Network.FindView(id)!.Get<LocalPlayer>()!.IsReady && HeldBy(id)?.weaponClass == WeaponClass.AssaultRifle);

        foreach (var next in (WeaponClass[])[WeaponClass.Pistol, WeaponClass.Grenade, WeaponClass.AssaultRifle, WeaponClass.Pistol])
        {
            players.First.Do(_ => Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)next, force: true));
            players.Until(_ => HeldBy(id)?.weaponClass == next);
        }
        players.Until(_ =>
        {
            if (Network.FindView(id)!.IsMine)
                Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<Aim>()!.Start();
            return Network.FindView(id)!.Get<AnimatorMonitor>()!.body!.CurrentState(layer: 3) == "Pistol";
        });
        var hasSeenFire = false;
        players.Until(_ =>
        {
            if (Network.FindView(id)!.IsMine)
                Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start();
            else
                hasSeenFire |= Network.FindView(id)!.Owner.FindDeep("PistolFlash") is { IsActiveInHierarchy: true };
            return hasSeenFire;
        });

        // A dry rifle gives way to the pistol. The next life begins with the rifle all the same, for everybody.
        players.First.Do(_ => Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.AssaultRifle, force: true));
        players.Until(_ => HeldBy(id)?.weaponClass == WeaponClass.AssaultRifle);
        players.Until(_ =>
        {
            if (Network.FindView(id)!.IsMine)
                Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start();
            return HeldBy(id)?.weaponClass == WeaponClass.Pistol;
        });
        players.First.Do(_ =>
        {
            Health(id).Get<CharacterRespawner>()!.PositioningMode = PositioningMode.None;
            Health(id).Damage(500);
        });
        players.Until(_ => !Health(id).IsAlive());
        players.First.Do(_ => Health(id).Get<CharacterRespawner>()!.Respawn());
        players.Until(_ => Health(id).IsAlive() && HeldBy(id)?.weaponClass == WeaponClass.AssaultRifle);
    }

    /// <summary>All shells together take more than three seconds.</summary>
    [Fact]
    public void The_others_see_a_reload_end_with_the_one_shell_that_was_missing()
    {
        using var players = new OnlinePlayers(server);
        players.EnterRoom("shells");
        var id = players.First.Do(_ => Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.ViewID);
        players.Until(_ => Network.FindView(id)?.Get<Inventory>() is { IsObjectActive: true });
        players.Together(_ => Arm(id, team: 0, Bulwark));
        players.Until(_ => Network.FindView(id)!.Get<LocalPlayer>()!.IsReady && HeldBy(id)?.weaponClass == WeaponClass.Shotgun);
        players.Until(_ => !Network.FindView(id)!.IsMine || Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start());
        players.First.Do(_ => Assert.True(Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<Reload>()!.Start()));
        players.Until(_ => Body(id).CurrentState(layer: 1) == "LoadShells");
        players.Until(_ => Body(id).CurrentState(layer: 1) == "Rifle", patience: 1.5);
    }

    /// <summary>Bodies hold both guns alike.</summary>
    [Fact]
    public void The_others_see_a_reload_end_with_another_gun_in_the_hand()
    {
        using var players = new OnlinePlayers(server);
        players.EnterRoom("another gun");
        var id = players.First.Do(_ => Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.ViewID);
        players.Until(_ => Network.FindView(id)?.Get<Inventory>() is { IsObjectActive: true });
        players.Together(_ => Arm(id, team: 0, Kestrel, Bulwark));
        players.Until(_ => Network.FindView(id)!.Get<LocalPlayer>()!.IsReady && HeldBy(id)?.weaponClass == WeaponClass.AssaultRifle);
        players.Until(_ => !Network.FindView(id)!.IsMine || Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start());
        players.First.Do(_ => Assert.True(Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<Reload>()!.Start()));
        players.Until(_ => Body(id).CurrentState(layer: 1) == "ReloadRifle");
        players.First.Do(_ => Network.FindView(id)!.Get<CharacterLocomotion>()!.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Shotgun, force: true));
        players.Until(_ => HeldBy(id)?.weaponClass == WeaponClass.Shotgun && Body(id).CurrentState(layer: 1) == "Rifle", patience: 1);
    }

    [Fact]
    public void Who_comes_later_sees_the_dead_lie_until_they_return()
    {
        using var players = new OnlinePlayers(server);
        players.OpenRoom("late");
        var id = players.First.Do(_ =>
        {
            PhotonPool.StaticReinitPool();
            return Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.ViewID;
        });
        players.Until(_ => Network.FindView(id) is null or { IsReady: true });
        players.First.Do(_ =>
        {
            Arm(id, team: 0);
            Health(id).Get<CharacterRespawner>()!.PositioningMode = PositioningMode.None;
            Health(id).Damage(500);
        });
        players.JoinRoom("late");
        players.Until(_ => Network.FindView(id) is { } view && view.Owner.Layer == World.Current.Content.LayerOf("Ragdoll") && Body(id).GetFloat("Dead") == 1);

        players.First.Do(_ => Health(id).Get<CharacterRespawner>()!.Respawn());
        players.Until(_ => Health(id).IsAlive() && Network.FindView(id)!.Owner.Layer != World.Current.Content.LayerOf("Ragdoll") && Body(id).GetFloat("Dead") == 0);
    }

    /// <summary>While the room's master is away, the bots' deaths aren't declared.</summary>
    [Fact]
    [Provokes("OnMasterClientSwitched")]
    public void The_next_master_lays_down_whoever_was_shot_while_there_was_none()
    {
        using var players = new OnlinePlayers(server);
        players.EnterRoom("orphan");
        var bot = players.First.Do(_ => Network.CreateRoomObject("Characters/Match/Bot", Vector3.Zero, Quaternion.Identity)!.ViewID);
        players.Until(_ => Network.FindView(bot) is { IsReady: true });
        // The second player's client has asked for the bot's numbers. Once the first has heard what was sent after that question, the
        // answer is on its way.
        players.Second.Do(_ => Network.Client.SetPlayerProperties(new Dictionary<string, object?> { ["asked"] = true }));
        players.Until(_ => Network.Client.CurrentRoom!.Players.Any(static player => player.Properties.ContainsKey("asked")));
        players.First.Do(_ => Health(bot).Damage(10));
        players.Until(_ => Health(bot).HealthValue == 90);

        // The first player's game stands still from here on.
        players.Second.Do(game =>
        {
            Health(bot).Damage(500);
            Assert.False(Health(bot).IsAlive());
            Assert.NotEqual(World.Current.Content.LayerOf("Ragdoll"), Network.FindView(bot)!.Owner.Layer);
            game.Until(() => Network.Client.IsMasterClient && Network.FindView(bot)!.Owner.Layer == World.Current.Content.LayerOf("Ragdoll"));
        });
        players.Until(_ => Network.FindView(bot)!.Owner.Layer == World.Current.Content.LayerOf("Ragdoll"));
    }

    private static Item? HeldBy(int id) => Network.FindView(id)!.Get<Inventory>()!.Held;

    private static Animator Body(int id) => Network.FindView(id)!.Get<AnimatorMonitor>()!.body!;

    private static CharacterHealth Health(int id) => Network.FindView(id)!.Get<CharacterHealth>()!;

    private static void Arm(int id, int team, params int[] guns)
    {
        var character = Network.FindView(id)!;
        var info = new PlayerGameInfo { id = id, team = team };
        info.idWeaponUpgrades.AddRange(guns is [] ? [Kestrel, Wren] : guns);
        info.idWeaponGrenadeUpgrades.Add(Ember);
        character.Get<UserInfoTraker>()!.Init(info);
        character.Get<CharacterLoadout>()!.LoadWeapons();
        character.Get<CharacterLoadout>()!.LoadGrenades();
    }
}
