using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Combat;

public sealed class HealthTests
{
    [Fact]
    public void Who_looks_at_his_victor_sees_his_own_body_when_that_one_leaves()
    {
        using var arena = new Arena();
        var camera = arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy().Get<CameraController>()!;
        var (player, victor) = (arena.Add(isPlayers: true, Vector3.Zero, 0), arena.Add(isPlayers: false, new Vector3(12, 0, 0), 1));
        camera.AttachCharacter(player);
        arena.Step(1.5f);
        player.Get<Health>()!.Damage(999, default, Vector3.UnitZ, 1, 1, 0, 1, victor);
        arena.Step(3);
        Assert.InRange(Vector3.Distance(camera.Transform.Position, victor.Transform.Position), 1, 4);
        Network.Destroy(victor);
        arena.Step(0.5f);
        // The victor's object serves another character next.
        arena.Add(isPlayers: false, new Vector3(-30, 0, 0), 1);
        arena.Step(0.5f);
        Assert.InRange(camera.Transform.Position.Length(), 0, 4);
    }

    [Fact]
    public void Shields_take_their_part_before_the_health_does()
    {
        using var arena = new Arena();
        var attacker = arena.Add(isPlayers: true, Vector3.Zero, 0);
        var victim = arena.Add(isPlayers: false, new Vector3(0, 0, -5), 1);
        var health = victim.Get<CharacterHealth>()!;
        health.PremiumShieldAttribute!.Value = 10;
        health.ShieldAttribute!.Value = 15;
        var news = new List<string>();
        NamedEvents.Register(victim, CharacterEvents.ShieldDamage, (float left, Vector3 _, Vector3 _, SceneObject? _) => news.Add($"shield {left}"));
        NamedEvents.Register(victim, CharacterEvents.Damage, (float left, Vector3 _, Vector3 _, SceneObject? _) => news.Add($"damage {left}"));
        NamedEvents.Register(attacker, CharacterEvents.DealDamage, (float amount, bool isShield, bool _, SceneObject _) => news.Add($"dealt {amount} {isShield}"));

        health.Damage(30, Vector3.Zero, Vector3.Zero, 0, attacker);

        Assert.Equal((0, 0, 95), (health.PremiumShieldValue, health.ShieldValue, health.HealthValue));
        Assert.Equal(["shield 20", "dealt 10 True", "shield 5", "dealt 15 True", "dealt 5 False", "damage 5"], news);

        // Neither nothing nor nonsense harms, and medicine heals no shield.
        health.Damage(0, Vector3.Zero, Vector3.Zero, 0, attacker);
        health.Damage(float.NaN, Vector3.Zero, Vector3.Zero, 0, attacker);
        health.Damage(-20, Vector3.Zero, Vector3.Zero, 0, attacker);
        health.Heal(50);
        Assert.Equal((0, 100), (health.ShieldValue, health.HealthValue));
        Assert.Equal(6, news.Count);
    }

    [Fact]
    public void A_head_takes_the_weapons_factor_and_its_own()
    {
        using var arena = new Arena();
        var attacker = arena.Add(isPlayers: true, Vector3.Zero, 0);
        var victim = arena.Add(isPlayers: false, new Vector3(0, 0, -5), 1);
        var health = victim.Get<CharacterHealth>()!;
        health.Hitboxes.Find(box => box._isHead)!.DamageMultiplier = 1.5f;
        var hits = new List<(float, bool)>();
        NamedEvents.Register(attacker, CharacterEvents.DealDamage, (float amount, bool _, bool isHeadShot, SceneObject _) => hits.Add((amount, isHeadShot)));

        foreach (var part in (string[])["ChestBox", "HeadBox"])
        {
            var collider = victim.FindDeep(part)!.Get<Collider>()!;
            health.Damage(20, 2, collider.Transform.Position + Vector3.UnitZ, -Vector3.UnitZ, 1, 1, 0, 0, attacker, collider);
        }

        Assert.Equal([(20, false), (60, true)], hits);
    }

    [Fact]
    public void Friends_falls_and_new_lives_are_spared()
    {
        using var arena = new Arena();
        var friend = arena.Add(isPlayers: true, Vector3.Zero, 1);
        var foe = arena.Add(isPlayers: false, new Vector3(3, 0, 0), 0);
        var victim = arena.Add(isPlayers: false, new Vector3(0, 0, -5), 1);
        var health = victim.Get<CharacterHealth>()!;
        health.TimeInvincibleAfterSpawn = 1;

        health.Damage(50, Vector3.Zero, Vector3.Zero, 0, friend);
        NamedEvents.Execute(victim, CharacterEvents.Land, 50f);
        Assert.Equal(100, health.HealthValue);

        health.Damage(500, Vector3.Zero, Vector3.Zero, 0, foe);
        Assert.False(health.IsAlive());
        victim.Get<CharacterRespawner>()!.PositioningMode = PositioningMode.None;
        victim.Get<CharacterRespawner>()!.Respawn();
        health.Damage(50, Vector3.Zero, Vector3.Zero, 0, foe);
        Assert.True(health.IsTimerInvincible);
        arena.Step(1.1f);
        health.Damage(50, Vector3.Zero, Vector3.Zero, 0, foe);
        Assert.Equal(50, health.HealthValue);
    }

    [Fact]
    public void Who_plays_no_match_is_hurt_by_falls()
    {
        using var arena = new Arena();
        var walker = arena.Add(isPlayers: true, Vector3.Zero);
        var health = walker.Get<CharacterHealth>()!;
        foreach (var (height, left) in ((float, float)[])[(2.9f, 100), (3, 99), (11.5f, 74.5f), (20, 0)])
        {
            health.HealthAttribute!.Value = 100;
            NamedEvents.Execute(walker, CharacterEvents.Land, height);
            Assert.Equal(left, health.HealthValue, 0.01f);
        }
    }

    [Fact]
    public void Kills_earn_badges_by_their_count_and_weapon()
    {
        using var arena = new Arena();
        var killer = arena.Add(isPlayers: true, Vector3.Zero, 0);
        var victim = arena.Add(isPlayers: false, new Vector3(0, 0, -5), 1);
        var (knife, rifle) = (IdOf("Talon"), IdOf("Kestrel"));
        var badges = new List<PlayerPlayingEvent>();
        NamedEvents.Register(killer, CharacterEvents.PlayerPlaying, (PlayerPlayingEvent badge, object? _) => badges.Add(badge));
        var respawner = victim.Get<CharacterRespawner>()!;
        respawner.PositioningMode = PositioningMode.None;

        var own = killer.Get<UserInfoTraker>()!.PlayerGameInfo!;
        own.AddAssistKillCount();
        Kill(killer, rifle);
        own.AddKill(rifle);
        Kill(killer, knife);
        // A player who dies by the own hand earns nothing.
        Kill(victim, rifle);

        Assert.Equal([PlayerPlayingEvent.Kill, PlayerPlayingEvent.DoubleKill, PlayerPlayingEvent.KnifeKill], badges);

        void Kill(SceneObject by, int weapon)
        {
            victim.Get<CharacterHealth>()!.Die(Vector3.Zero, Vector3.Zero, weapon, by, false);
            // Told twice, it is still one death.
            victim.Get<CharacterHealth>()!.Die(Vector3.Zero, Vector3.Zero, weapon, by, false);
            respawner.Respawn();
        }

        static int IdOf(string weapon) => DBManager.weaponTable.First(known => known.weaponName == weapon).id;
    }

    [Fact]
    public void Armour_protects_wears_and_fails()
    {
        using var arena = new Arena();
        var vest = DBManager.armorsTable.First(piece => piece.armorName.Contains("vest"));
        arena.User.SetIdArmorBySlot(2, vest.id);
        var health = arena.Add(isPlayers: true, Vector3.Zero, 0).Get<CharacterHealth>()!;
        Assert.Equal(vest.armorValue, health.ShieldValue);

        health.Die(Vector3.Zero, Vector3.Zero, 0, null, false);
        var wear = UserDBManager.userItemsDurabilitiesTable.GetRecordByItemId(vest.idItem)!;
        Assert.Equal(vest.durabilityValue - 1, wear.currentDurability);

        wear.currentDurability = 0;
        health.Get<CharacterRespawner>()!.PositioningMode = PositioningMode.None;
        health.Get<CharacterRespawner>()!.Respawn();
        Assert.Equal((0, 100), (health.ShieldValue, health.HealthValue));
    }
}
