using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;

namespace Sixfold.Game.Tests.Combat;

public sealed class ZombieTests
{
    [Fact]
    public void The_zombies_of_a_wave_wear_several_clothes()
    {
        using var yard = new Yard();
        var wave = Enumerable.Range(0, 12).Select(static i => Network.CreateRoomObject("Characters/Match/Zombie", new Vector3(i, 0, 5), Quaternion.Identity)!.Owner).ToList();
        yard.Seconds(0.1f);
        var looks = wave.Select(static zombie => string.Join(' ', zombie.GetAllInChildren<MeshRenderer>().SelectMany(static part => part.Materials).Select(static worn => worn.BaseColor)));
        Assert.NotEqual(1, looks.Distinct().Count());
    }

    [Fact]
    public void A_zombie_chases_strikes_falls_and_comes_again()
    {
        using var yard = new Yard();
        // A bot that doesn't think stands for the player.
        var player = yard.Enter(0, x: 15, z: 15);
        var zombie = Network.CreateRoomObject("Characters/Match/Zombie", new Vector3(15, 0, 5), Quaternion.Identity)!.Owner;
        var (deaths, disabled) = (new List<bool>(), 0);
        zombie.Get<ZombieController>()!.SetDeathCallBack(deaths.Add);
        zombie.Get<ZombieController>()!.SetDisableCallBack(() => disabled++);
        zombie.Get<BehaviorTree>()!.SetVariable("Target", player);

        yard.Seconds(1);
        var menu = OpenMenu();
        yard.Seconds(0.2f);
        var held = zombie.Transform.Position;
        Assert.True(held.Z > 6, "It doesn't move.");
        yard.Seconds(1);
        Assert.Equal(held, zombie.Transform.Position);
        menu.Destroy();
        yard.Seconds(7);
        var hurt = player.Get<Health>()!.HealthValue;
        Assert.InRange(hurt, 40, 95);
        menu = OpenMenu();
        yard.Seconds(3);
        Assert.True(player.Get<Health>()!.HealthValue >= hurt, "It strikes in the pause.");
        menu.Destroy();

        zombie.Get<Health>()!.Damage(200, zombie.Transform.Position, Vector3.UnitZ, 0, player);
        Assert.Equal([false], deaths);
        var health = player.Get<Health>()!.HealthValue;
        yard.Seconds(5);
        Assert.Equal((1, false), (disabled, zombie.IsActive));
        Assert.True(player.Get<Health>()!.HealthValue >= health, "It strikes although it is dead.");

        var respawner = zombie.Get<Respawner>()!;
        respawner.PositioningMode = PositioningMode.StartLocation;
        respawner.Respawn();
        Assert.True(zombie.IsActive && zombie.Get<Health>()!.IsAlive());
        yard.Seconds(2);
        Assert.InRange(zombie.Transform.Position.Z, 7, 14);

        static SceneObject OpenMenu()
        {
            var menu = new SceneObject("Menu");
            menu.Add<ZombieGameInfoScreen>();
            return menu;
        }
    }

    /// <summary>Height and depth of what is there, where its middle is, how high the player stands, and whether he is hurt.</summary>
    [Theory]
    [InlineData("crate", 1.1f, 2, 0.55f, 0, 1.1f, true)]
    [InlineData("wall", 3, 0.2f, 1.5f, -0.6f, 0, false)]
    [InlineData("roof", 0.2f, 8, 2.9f, 0, 3, false)]
    public void A_zombie_gets_at_who_stands_on_a_crate_but_not_through_walls_and_floors(string what, float height, float depth, float middle, float ahead, float feet, bool isHurt)
    {
        using var yard = new Yard();
        yard.Block(new Vector3(15, middle, 15 + ahead), new Vector3(what == "crate" ? 2 : 16, height, depth));
        var player = yard.Enter(0, x: 15, z: 15);
        player.Get<CharacterLocomotion>()!.Teleport(new Vector3(15, feet, 15), Quaternion.Identity);
        var zombie = Network.CreateRoomObject("Characters/Match/Zombie", new Vector3(15, 0, 13.5f), Angles.ToRotation(new Vector3(0, 180, 0)))!.Owner;
        zombie.Get<BehaviorTree>()!.SetVariable("Target", player);
        yard.Seconds(3);
        Assert.Equal(feet, player.Transform.Position.Y, 0.05f);
        Assert.Equal(isHurt, player.Get<Health>()!.HealthValue < 100);
    }

    /// <summary>The ground nearest to the player is behind the wall.</summary>
    [Fact]
    public void A_zombie_comes_to_the_open_side_of_a_crate_in_a_corner()
    {
        using var yard = new Yard();
        yard.Block(new Vector3(15, 0.55f, 15), new Vector3(2, 1.1f, 1.2f));
        yard.Wall(15, 15.7f, 8);
        var player = yard.Enter(0, x: 15, z: 15);
        player.Get<CharacterLocomotion>()!.Teleport(new Vector3(15, 1.1f, 15.25f), Quaternion.Identity);
        var zombie = Network.CreateRoomObject("Characters/Match/Zombie", new Vector3(15, 0, 12), Angles.ToRotation(new Vector3(0, 180, 0)))!.Owner;
        zombie.Get<BehaviorTree>()!.SetVariable("Target", player);
        yard.Seconds(5);
        Assert.True(player.Get<Health>()!.HealthValue < 100);
    }

    /// <summary>Too high to step up, and so low that the zombie looks straight ahead.</summary>
    [Fact]
    public void A_zombie_gets_at_who_stands_on_a_bench()
    {
        using var yard = new Yard();
        yard.Block(new Vector3(15, 0.24f, 15), new Vector3(2, 0.48f, 1.2f));
        var player = yard.Enter(0, x: 15, z: 15);
        player.Get<CharacterLocomotion>()!.Teleport(new Vector3(15, 0.48f, 15), Quaternion.Identity);
        var zombie = Network.CreateRoomObject("Characters/Match/Zombie", new Vector3(15, 0, 10), Angles.ToRotation(new Vector3(0, 180, 0)))!.Owner;
        zombie.Get<BehaviorTree>()!.SetVariable("Target", player);
        yard.Seconds(6);
        Assert.True(player.Get<Health>()!.HealthValue < 100);
    }

    /// <summary>As on an awning's: he stands as high as hands reach.</summary>
    [Fact]
    public void A_zombie_gets_at_who_stands_on_a_post()
    {
        using var yard = new Yard();
        yard.Block(new Vector3(15, 1.1f, 15), new Vector3(0.12f, 2.2f, 0.12f));
        var player = yard.Enter(0, x: 15, z: 15);
        player.Get<CharacterLocomotion>()!.Teleport(new Vector3(15, 2.2f, 15), Quaternion.Identity);
        var zombie = Network.CreateRoomObject("Characters/Match/Zombie", new Vector3(15, 0, 11), Angles.ToRotation(new Vector3(0, 180, 0)))!.Owner;
        zombie.Get<BehaviorTree>()!.SetVariable("Target", player);
        yard.Seconds(5);
        Assert.Equal(2.2f, player.Transform.Position.Y, 0.05f);
        Assert.True(player.Get<Health>()!.HealthValue < 100);
    }

    /// <summary>The picture stands still as it lifts its hand: the player couldn't have stepped back.</summary>
    [Fact]
    public void No_blow_lands_within_a_stall()
    {
        using var yard = new Yard();
        var health = yard.Enter(0, x: 15, z: 15).Get<Health>()!;
        var zombie = Network.CreateRoomObject("Characters/Match/Zombie", new Vector3(15, 0, 13.5f), Angles.ToRotation(new Vector3(0, 180, 0)))!.Owner;
        var blows = 0;
        NamedEvents.Register(zombie, CharacterEvents.Strike, () => { blows++; });
        zombie.Get<BehaviorTree>()!.SetVariable("Target", health.Owner);
        for (var i = 0; i < 90 && blows == 0; i++)
            yard.World.Step(1 / 30f);
        Assert.Equal(1, blows);
        yard.World.Step(2);
        Assert.Equal(100, health.HealthValue);
        yard.Seconds(0.5f);
        Assert.True(health.HealthValue < 100);
    }

    [Fact]
    public void A_crowd_strikes_from_several_sides_of_a_crate_and_nobody_stands_in_another()
    {
        using var yard = new Yard();
        yard.Block(new Vector3(15, 0.55f, 15), new Vector3(1.2f, 1.1f, 1.2f));
        var player = yard.Enter(0, x: 15, z: 15);
        player.Get<CharacterLocomotion>()!.Teleport(new Vector3(15, 1.1f, 15), Quaternion.Identity);
        player.Get<Health>()!.HealthAttribute!.Begin(10000, 10000, 10000);
        var zombies = Enumerable.Range(0, 6).Select(i => Network.CreateRoomObject("Characters/Match/Zombie", new Vector3(12 + i, 0, 8), Quaternion.Identity)!.Owner).ToList();
        foreach (var zombie in zombies)
            zombie.Get<BehaviorTree>()!.SetVariable("Target", player);
        yard.Seconds(10);
        var places = zombies.ConvertAll(static zombie => zombie.Transform.Position);
        Assert.All(places, place => Assert.InRange(Vector3.Distance(place, player.Transform.Position), 0, 3));
        Assert.True(places.SelectMany((place, i) => places[..i].Select(other => Vector3.Distance(place, other))).Min() > 0.4f);
        Assert.True(places.Exists(static place => place.Z < 14.5f) && places.Exists(static place => place.Z > 15.5f), "They all come from one side.");
    }

    [Fact]
    public void The_walk_between_waves_leads_through_its_places()
    {
        using var yard = new Yard();
        var player = yard.Enter(0, x: 15, z: 15);
        var rail = player.Get<CharacterLocomotion>()!.GetAbility<RailMovement>()!;
        AbilityStartLocation[] path = [new() { position = new Vector3(15, 0, 10) }, new() { position = new Vector3(10, 0, 10), SpeedUp = true }];
        var news = new List<string>();

        Assert.False(rail.StartMoving([], null, null));
        Assert.True(rail.StartMoving(path, () => news.Add("near"), () => news.Add("there")));
        Assert.False(player.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start());
        yard.Seconds(1.5f);
        Assert.Empty(news);
        yard.Seconds(2);
        Assert.Equal(["near", "there"], news);
        Assert.True(Vector3.Distance(player.Transform.Position, path[1].position) < 0.5f);
        Assert.False(rail.IsActive);
        Assert.False(rail.StartMoving(path, null, null));
    }

    /// <summary>The steps of a long frame could lead past a place, and the player would go to and fro until he is put at the end.</summary>
    [Theory]
    [InlineData(0.008f, 0.008f)]
    [InlineData(0.066f, 0.066f)]
    [InlineData(0.125f, 0.125f)]
    [InlineData(0.005f, 0.12f)]
    public void The_walk_between_waves_takes_as_long_on_a_slow_machine(float frame, float next)
    {
        using var yard = new Yard();
        var player = yard.Enter(0, x: 15, z: 15);
        var rail = player.Get<CharacterLocomotion>()!.GetAbility<RailMovement>()!;
        var path = new List<AbilityStartLocation>();
        for (var i = 1; i <= 12; i++)
            path.Add(new() { position = new Vector3(i % 2 == 0 ? 15 : 13.7f, 0, 15 - i * 1.3f), SpeedUp = true });
        Assert.True(rail.StartMoving(path, null, null));
        var start = Time.Now;
        for (; rail.IsActive && Time.Since(start) < 20; (frame, next) = (next, frame))
            yard.World.Step(frame);
        Assert.InRange(Time.Since(start), 3, 5.5f);
    }

    [Fact]
    public void On_the_walk_he_reloads_looks_ahead_and_waits_while_the_match_is_paused()
    {
        using var yard = new Yard();
        var player = yard.Enter(0, x: 15, z: 15);
        var character = player.Get<CharacterLocomotion>()!;
        var gun = (ShootableWeapon)player.Get<Inventory>()!.Held!.Action!;
        yard.Seconds(0.5f);
        Assert.True(character.GetAbility<Use>()!.Start());
        yard.Seconds(0.3f);
        Assert.True(gun.CanReload);

        // The path steps aside on the way, and leads back to its start in the end.
        AbilityStartLocation[] path =
        [
            new() { position = new Vector3(15, 0, 10) }, new() { position = new Vector3(15.6f, 0, 10) }, new() { position = new Vector3(15.6f, 0, 0), rotation = Angles.ToRotation(new Vector3(0, 170, 0)) },
        ];
        Assert.True(character.GetAbility<RailMovement>()!.StartMoving(path, null, null));
        yard.Seconds(1);
        GameModeManager.CurrentGameMode!.CurrentGameState = GameState.Paused;
        yard.Seconds(0.3f);
        var place = player.Transform.Position;
        yard.Seconds(1);
        Assert.Equal(0, Vector3.Distance(place, player.Transform.Position), 0.01f);
        GameModeManager.CurrentGameMode.CurrentGameState = GameState.Play;

        var yaw = character.Yaw;
        for (var time = 0f; time < 6 && character.IsActive<RailMovement>(); time += 1 / 30f)
        {
            yard.Seconds(0.01f);
            if (player.Transform.Position.Z > 7)
                Assert.InRange(character.Yaw, -15, 15);
            Assert.InRange(MathF.Abs(MathF.IEEERemainder(character.Yaw - yaw, 360)), 0, 400 / 30f);
            yaw = character.Yaw;
        }
        Assert.False(character.IsActive<RailMovement>());
        Assert.Equal(170, yaw, 10f);
        Assert.False(gun.CanReload);
    }

    /// <summary>Whether the grenade is still in hand or flies already, the player mustn't stay without a weapon.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.6f)]
    public void Who_throws_a_grenade_as_the_wave_ends_comes_to_the_next_one_armed(float seconds)
    {
        using var yard = new Yard();
        var player = yard.Enter(0, x: 15, z: 15);
        var character = player.Get<CharacterLocomotion>()!;
        Assert.True(character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Grenade, force: true));
        yard.Seconds(seconds);
        Assert.Equal(WeaponClass.Grenade, player.Get<Inventory>()!.Held?.weaponClass);

        Assert.True(character.GetAbility<RailMovement>()!.StartMoving([new() { position = new Vector3(15, 0, 8) }], null, null));
        yard.Seconds(4);
        Assert.False(character.IsActive<RailMovement>());
        Assert.Equal(WeaponClass.AssaultRifle, player.Get<Inventory>()!.Held?.weaponClass);
    }
}
