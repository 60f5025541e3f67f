using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Combat;

public sealed class WeaponTests
{
    [Fact]
    public void A_gun_fires_at_its_own_rate_however_long_the_frames_are()
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: false, Vector3.Zero, 0, "Hexad");
        var use = shooter.Get<CharacterLocomotion>()!.GetAbility<Use>()!;
        var gun = (ShootableWeapon)shooter.Get<Inventory>()!.Held!.Action!;
        foreach (var frame in (float[])[1 / 240f, 1 / 61f, 1 / 12f])
        {
            arena.Frame = frame;
            arena.Step(1);
            var before = gun.ClipRemaining;
            var time = 0f;
            for (; time < 2; time += frame)
            {
                use.Start();
                arena.World.Step(frame);
            }
            Assert.InRange(before - gun.ClipRemaining, time / gun.UseRate - 2, time / gun.UseRate + 2);
        }

        // The picture stood still for a second: nobody could have dodged.
        var rounds = gun.ClipRemaining;
        arena.World.Step(1);
        use.Start();
        Assert.InRange(rounds - gun.ClipRemaining, 1, 4);
    }

    [Fact]
    public void The_knifes_key_stabs_as_fast_where_few_frames_are_drawn()
    {
        using var game = new HandsOn("Kestrel", "Needle");
        var (stabs, knife) = (0, game.Player.Get<Inventory>()!.GetItem(0, ItemType.Of(WeaponClass.Knife))!.Action!);
        knife.UseEvent.Add(() => stabs++);
        game.Played.Down(Key.F);
        game.Play(1);
        stabs = 0;
        for (var i = 0; i < 80; i++)
            game.World.Step(0.15f);
        Assert.InRange(stabs, 12 / knife.UseRate - 1, 12 / knife.UseRate + 1);
    }

    [Fact]
    public void A_dry_gun_makes_room_for_the_pistol_and_is_reloaded_when_it_comes_back()
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren");
        var (character, inventory) = (shooter.Get<CharacterLocomotion>()!, shooter.Get<Inventory>()!);
        var rifle = (ShootableWeapon)inventory.Held!.Action!;
        var reserve = rifle.Reserve;
        Assert.Equal(30, rifle.ClipRemaining);

        arena.Until(() => inventory.Held?.weaponClass == WeaponClass.Pistol, everyFrame: () => character.GetAbility<Use>()!.Start());
        Assert.Equal(0, rifle.ClipRemaining);
        arena.Step(0.3f);
        character.GetAbility<EquipPrevious>()!.Start();
        Assert.Equal(WeaponClass.AssaultRifle, inventory.Held?.weaponClass);
        Assert.InRange(arena.Until(() => rifle.ClipRemaining == 30), 1, 2.2f);
        Assert.Equal(reserve - 30, rifle.Reserve);

        // A full gun needs no reload, and a new life begins with all rounds.
        arena.Step(1);
        Assert.False(character.GetAbility<Reload>()!.Start());
        NamedEvents.Execute(shooter, CharacterEvents.Respawn);
        Assert.Equal((30, reserve), (rifle.ClipRemaining, rifle.Reserve));
    }

    /// <summary>
    /// A fir is a box to those who walk, but below its branches there is only a stem. Of a hedge's last leaf the back isn't drawn. The frames of a
    /// barn's doors stand out of its walls.
    /// </summary>
    [Theory]
    [InlineData("Forest/Fir", 0.6f, 0.6f, false)]
    [InlineData("Forest/Fir", 0.1f, 0.6f, true)]
    [InlineData("Forest/Fir", 0.6f, 1.1f, true)]
    [InlineData("Forest/Tent", 0.7f, 1.1f, true)]
    [InlineData("Forest/Tent", 1, 1.1f, false)]
    [InlineData("Bank/Hedge", -1.97f, 1.23f, false)]
    [InlineData("Farm/Barn", 5.13f, 1.1f, true)]
    public void A_bullet_meets_what_is_seen_of_a_map(string piece, float aside, float height, bool isMet)
    {
        using var world = new World();
        world.Content.Load<SceneObject>($"Kit/{piece}")!.Copy();
        world.Step(0.02f);
        Assert.Equal(isMet, Bullet.TryHit(new Vector3(aside, height, 5), -Vector3.UnitZ, shooter: null, out _));
    }

    /// <summary>Only what is seen shields. But a rock in whose side the grenade lies doesn't swallow it.</summary>
    [Theory]
    [InlineData("Forest/Fir", -2, 0.7f, 2, 0.7f, true)]
    [InlineData("Forest/Fir", -2, 0, 2, 0, false)]
    [InlineData("Forest/Boulder", 1.8f, -0.5f, 3.5f, -0.5f, true)]
    [InlineData("Forest/Boulder", 1.8f, -0.5f, -2.5f, 0, false)]
    [InlineData("Farm/Fence", 0, -0.3f, 0, 1, false)]
    public void An_explosion_harms_whom_nothing_hides_from_it(string piece, float x, float z, float victimX, float victimZ, bool isHarmed)
    {
        using var arena = new Arena();
        arena.World.Content.Load<SceneObject>($"Kit/{piece}")!.Copy();
        var victim = arena.Add(isPlayers: false, new Vector3(victimX, 0, victimZ)).Get<Health>()!;
        var before = victim.HealthValue;
        var blast = new SceneObject("Blast");
        blast.Transform.Position = new Vector3(x, 0.08f, z);
        blast.Add<Explosion>().Explode(20, 6, 0, 1, 0, originator: null);
        Assert.Equal(isHarmed, victim.HealthValue < before);
    }

    /// <summary>Also at a wall so close that the muzzle is in it, or from beyond a wall behind which others still see the shooter.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-4)]
    public void Others_see_a_shot_end_where_it_did(float shotFrom)
    {
        using var arena = new Arena();
        foreach (var z in (ReadOnlySpan<float>)[-1.6f, -12])
            arena.World.Content.Load<SceneObject>("Kit/Farm/Shed")!.Copy().Transform.Position = new Vector3(0, 0, z);
        var shooter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        Assert.True(Bullet.TryHit(shooter.Get<LocalLookSource>()!.LookPosition + new Vector3(0, 0, shotFrom), -Vector3.UnitZ, shooter, out var hit));
        ((ShootableWeapon)shooter.Get<Inventory>()!.Held!.Action!).ShowRemoteFire([hit.Point], aiming: false, premium: false);
        Assert.Equal(hit.Point.Z, arena.World.Find("Wood")!.Transform.Position.Z, 0.05f);
    }

    [Theory]
    [InlineData(false, WeaponClass.AssaultRifle)]
    [InlineData(true, WeaponClass.Pistol)]
    public void A_new_life_begins_with_the_weapon_that_the_player_chose(bool choosesPistol, WeaponClass expected)
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren");
        var (character, inventory) = (shooter.Get<CharacterLocomotion>()!, shooter.Get<Inventory>()!);
        arena.Until(() => inventory.Held?.weaponClass == WeaponClass.Pistol, everyFrame: () => character.GetAbility<Use>()!.Start());
        if (choosesPistol)
        {
            foreach (var choice in (int[])[(int)WeaponClass.AssaultRifle, (int)WeaponClass.Pistol])
                character.GetAbility<EquipUnequip>()!.StartEquipUnequip(choice, force: true);
        }
        NamedEvents.Execute(shooter, CharacterEvents.Death, Vector3.Zero, Vector3.Zero, (SceneObject?)null);
        NamedEvents.Execute(shooter, CharacterEvents.Respawn);
        Assert.Equal(expected, inventory.Held?.weaponClass);
    }

    /// <param name="steps">
    /// What the player does: names of weapons to take, "dry" for an empty magazine, "+" before a weapon that is bought between two lives.
    /// </param>
    [Theory]
    [InlineData("Wren die Kestrel Ember die", "Kestrel")]
    [InlineData("dry Ember wait die", "Kestrel")]
    [InlineData("dry die +Harrier", "Harrier")]
    [InlineData("dry die +Raven", "Kestrel")]
    [InlineData("Wren die +Harrier", "Wren")]
    [InlineData("Ember die +Harrier", "Harrier")]
    [InlineData("die +Bulwark", "Bulwark")]
    public void The_next_life_begins_with_the_gun_that_was_chosen_or_bought_in_its_place(string steps, string expected)
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren", "Ember");
        var (character, inventory, respawner) = (shooter.Get<CharacterLocomotion>()!, shooter.Get<Inventory>()!, shooter.Get<CharacterRespawner>()!);
        respawner.PositioningMode = PositioningMode.None;
        foreach (var step in steps.Split(' '))
        {
            if (respawner.Get<Health>()!.IsAlive() is false && step[0] != '+')
                Respawn();
            switch (step)
            {
                case "die":
                    shooter.Get<Health>()!.ImmediateDeath();
                    break;
                case "dry":
                    arena.Until(() => inventory.Held?.weaponClass == WeaponClass.Pistol, everyFrame: () => character.GetAbility<Use>()!.Start());
                    break;
                case "wait":
                    arena.Step(2);
                    Assert.Equal(WeaponClass.Pistol, inventory.Held?.weaponClass);
                    break;
                case ['+', .. var bought]:
                    var item = DBManager.weaponTable.GetRecordByWeaponName(bought)!.idItem;
                    App.Instance.Dispatch(NotificationType.OnBuyInventoryItemInGame, BuyInventoryItemParams.Create([new BoughtItem(item, 1)]));
                    break;
                default:
                    character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)DBManager.weaponTable.GetRecordByWeaponName(step)!.WeaponClass, force: true);
                    arena.Step(0.1f);
                    break;
            }
        }
        Respawn();
        Assert.Equal(expected, inventory.Held?.Owner.Name);

        void Respawn()
        {
            respawner.Respawn();
            // Wait until the protection after the respawn is over.
            arena.Step(1.2f);
        }
    }

    [Fact]
    public void Whoever_has_shot_all_his_rounds_ends_with_the_knife()
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren", "Talon");
        var (character, inventory) = (shooter.Get<CharacterLocomotion>()!, shooter.Get<Inventory>()!);
        var rounds = ItemType.Of(WeaponClass.AssaultRifle).Ammunition!;
        inventory.TakeOut(rounds, (int)inventory.GetCount(rounds) - 5);
        inventory.TakeOut(ItemType.Of(WeaponClass.Pistol).Ammunition!, int.MaxValue);
        var held = new List<WeaponClass>();
        inventory.OnEquipItem += (item, _) => held.Add(item.weaponClass);

        arena.Until(() => held.Contains(WeaponClass.Knife), most: 30, everyFrame: () => character.GetAbility<Use>()!.Start());

        Assert.Equal([WeaponClass.Pistol, WeaponClass.AssaultRifle, WeaponClass.Knife], held);
    }

    [Fact]
    public void A_knife_that_is_put_away_in_its_cut_keeps_no_arc()
    {
        using var arena = new Arena();
        var fighter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren", "Talon");
        var character = fighter.Get<CharacterLocomotion>()!;
        character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Knife, force: true);
        arena.Step(1);
        character.GetAbility<Use>()!.Start();
        arena.Until(() => Arcs() == 1);
        Assert.Equal(1, Arcs());

        character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Pistol, force: true);
        arena.Step(1);
        Assert.Equal(0, Arcs());

        int Arcs() => fighter.GetAllInChildren<KnifeTrail>(evenInactive: true).Count;
    }

    [Fact]
    public void A_grenade_flies_as_soon_as_it_is_in_hand_and_leaves_it_to_the_weapon_before()
    {
        using var arena = new Arena();
        var thrower = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren", "Ember");
        var (near, far) = (arena.Add(isPlayers: false, new Vector3(0, 0, -15), 1), arena.Add(isPlayers: false, new Vector3(0, 0, 12), 1));
        var (character, inventory) = (thrower.Get<CharacterLocomotion>()!, thrower.Get<Inventory>()!);
        character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Pistol, force: true);
        arena.Step(0.5f);

        character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Grenade, force: true);
        arena.Until(() => near.Get<CharacterHealth>()!.HealthValue < 100);
        Assert.True(near.Get<CharacterHealth>()!.HealthValue < 100);
        Assert.Equal(100, far.Get<CharacterHealth>()!.HealthValue);
        Assert.Equal(100, thrower.Get<CharacterHealth>()!.HealthValue);
        arena.Step(0.5f);
        Assert.Equal(WeaponClass.Pistol, inventory.Held?.weaponClass);
        character.GetAbility<EquipPrevious>()!.Start();
        Assert.Equal(WeaponClass.AssaultRifle, inventory.Held?.weaponClass);
    }

    /// <summary>Nobody could have run from it, and it would lie short of where it was thrown to.</summary>
    [Fact]
    public void A_grenade_doesnt_burst_within_a_stall()
    {
        using var arena = new Arena();
        var thrower = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Ember");
        thrower.Get<CharacterLocomotion>()!.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Grenade, force: true);
        arena.Until(() => arena.World.Find<Grenade>() is not null);
        var grenade = arena.World.Find<Grenade>()!;
        arena.World.Step(2.5f);
        Assert.True(grenade.Exists());
        Assert.InRange(arena.Until(() => !grenade.Exists()), 1.7f, 2);
    }

    /// <summary>The first throw gives way to the gun before the grenade has left the hand.</summary>
    [Fact]
    public void A_second_grenade_is_thrown_like_the_first()
    {
        using var arena = new Arena();
        var thrower = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Ember");
        var thrown = 0;
        foreach (var (hand, seconds) in new[] { (WeaponClass.Grenade, 0.4f), (WeaponClass.AssaultRifle, 0.05f), (WeaponClass.Grenade, 0) })
        {
            thrower.Get<CharacterLocomotion>()!.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)hand, force: true);
            arena.Step(seconds);
            thrown = arena.World.FindAll<Grenade>().Count;
        }

        Assert.InRange(arena.Until(() => arena.World.FindAll<Grenade>().Count > thrown, most: 1), 0.3f, 0.9f);
        arena.Step(0.5f);
        Assert.Equal(WeaponClass.AssaultRifle, thrower.Get<Inventory>()!.Held?.weaponClass);
    }

    [Theory]
    [InlineData(0.2f)]
    [InlineData(0.5f)]
    public void Who_falls_out_of_the_level_during_a_throw_gets_his_gun_back(float fallsAfter)
    {
        using var arena = new Arena();
        new SceneObject("Floor").Add<LowerLevelPoint>();
        var thrower = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Ember");
        thrower.Get<CharacterLocomotion>()!.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Grenade, force: true);
        arena.Step(fallsAfter);
        thrower.Transform.Position = new Vector3(0, -3, 0);
        arena.Step(1);
        Assert.InRange(thrower.Transform.Position.Y, -0.1f, 1);
        Assert.Equal(WeaponClass.AssaultRifle, thrower.Get<Inventory>()!.Held?.weaponClass);
    }

    [Fact]
    public void A_weapon_plays_no_reload_of_the_one_before()
    {
        using var game = new HandsOn("Kestrel", "Finch");
        game.Played.Press().Wait(6).Release();
        game.Play(0.5f);
        game.Played.Strike(Key.D2);
        game.Play(1);
        game.Played.Strike(Key.D1);
        game.Play(0.34f);
        game.Played.Strike(Key.R);
        game.Play(0.1f);
        Assert.True(game.Player.IsActive<Reload>());
        game.Played.Strike(Key.D2);
        game.Play(0.9f);
        Assert.DoesNotContain("Reload", game.Player.Get<AnimatorMonitor>()!.arms!.CurrentState());
    }

    [Fact]
    public void The_players_hands_change_what_they_hold_out_of_sight()
    {
        using var arena = new Arena();
        var player = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren", "Talon");
        var (character, inventory, respawner) = (player.Get<CharacterLocomotion>()!, player.Get<Inventory>()!, player.Get<CharacterRespawner>()!);
        var camera = arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy();
        camera.Get<CameraController>()!.AttachCharacter(player);
        arena.Step(1);
        foreach (var next in (WeaponClass[])[WeaponClass.Pistol, WeaponClass.Knife, WeaponClass.AssaultRifle])
        {
            var (last, item) = (inventory.Held!, inventory.GetItem(0, ItemType.Of(next))!);
            character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)next, force: true);
            var rest = HandHeight();
            Assert.True(last.firstPersonObject!.IsActive);
            arena.Until(() => item.firstPersonObject!.IsActive);
            Assert.False(last.firstPersonObject.IsActive);
            Assert.InRange(HandHeight(), -1, rest - 0.1f);
            arena.Step(1);
        }

        var atRest = HandHeight();
        respawner.PositioningMode = PositioningMode.None;
        player.Get<Health>()!.ImmediateDeath();
        arena.Step(0.5f);
        respawner.Respawn();
        arena.Step(arena.Frame);
        Assert.InRange(HandHeight(), -1, atRest - 0.1f);
        arena.Step(1);
        Assert.True(inventory.Held!.firstPersonObject!.IsActiveInHierarchy);
        Assert.Equal(atRest, HandHeight(), 0.02f);

        float HandHeight() => player.Get<AnimatorMonitor>()!.arms!.Bone("ItemRight")!.Position.Y - camera.Transform.Position.Y;
    }

    [Fact]
    public void The_magazine_goes_with_the_hand_that_changes_it()
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: false, Vector3.Zero, 0, "Kestrel", "Wren");
        var character = shooter.Get<CharacterLocomotion>()!;
        var gun = (ShootableWeapon)shooter.Get<Inventory>()!.Held!.Action!;
        var magazine = gun.Item.thirdPersonObject!.FindDeep("Magazine")!.Transform;
        var home = magazine.LocalPosition;

        character.GetAbility<Use>()!.Start();
        arena.Step(0.5f);
        Assert.True(character.GetAbility<Reload>()!.Start());
        arena.Step(gun.ReloadDuration * 0.4f);
        Assert.InRange(Vector3.Distance(home, magazine.LocalPosition), 0.1f, 1);
        arena.Step(gun.ReloadDuration * 0.3f);
        Assert.Equal(home, magazine.LocalPosition);

        // After a long frame the hand is elsewhere by the time it should have closed.
        arena.Step(1);
        character.GetAbility<Use>()!.Start();
        arena.Step(0.5f);
        character.GetAbility<Reload>()!.Start();
        arena.World.Step(gun.ReloadDuration * 0.3f);
        arena.Step(gun.ReloadDuration * 0.05f);
        var hand = magazine.Owner.GetInParents<Animator>()!.Owner.GetAllInChildren<ItemSlot>().Find(static slot => slot.ID == 1)!.Transform;
        Assert.InRange(Vector3.Distance(hand.Position, magazine.Position), 0, 0.1f);
        arena.Step(gun.ReloadDuration);

        // Another weapon in between leaves no hole in the gun.
        arena.Step(1);
        character.GetAbility<Use>()!.Start();
        arena.Step(0.5f);
        character.GetAbility<Reload>()!.Start();
        arena.Step(gun.ReloadDuration * 0.4f);
        character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Pistol, force: true);
        arena.Step(0.5f);
        character.GetAbility<EquipPrevious>()!.Start();
        arena.Step(0.1f);
        Assert.Equal(home, magazine.LocalPosition);
    }

    [Fact]
    public void Bought_bullets_do_double_damage()
    {
        using var arena = new Arena();
        arena.User.DoubleDamageShots = 1;
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel");
        var target = arena.Add(isPlayers: false, new Vector3(0, 0, -5), 1);
        shooter.Get<LocalLookSource>()!.Target = target.FindDeep("ChestBox");
        var hits = new List<float>();
        NamedEvents.Register(shooter, CharacterEvents.DealDamage, (float amount, bool _, bool _, SceneObject _) => hits.Add(amount));

        arena.Until(() => hits.Count == 2, everyFrame: () => shooter.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start());

        Assert.Equal([34, 17], hits);
        Assert.Equal(0, arena.User.DoubleDamageShots);
    }

    [Theory]
    [InlineData(false, 0.065f)]
    [InlineData(true, 0.045f)]
    public void A_shooters_own_flash_leaves_the_crosshair_free(bool aims, float most)
    {
        using var arena = new Arena();
        arena.User.DoubleDamageShots = 1;
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel");
        arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy().Get<CameraController>()!.AttachCharacter(shooter);
        var character = shooter.Get<CharacterLocomotion>()!;
        var muzzle = shooter.Get<Inventory>()!.Held!.VisibleObject!.Get<ShootableWeaponProperties>()!.MuzzleFlashLocation!;
        if (aims)
            character.GetAbility<Aim>()!.Start();
        arena.Step(0.5f);

        // The first bullet is a bought one.
        for (var shots = 0; shots < 2; shots++)
        {
            var star = default(SceneObject);
            arena.Until(() => (star = muzzle.FindDeep("Star")) is { IsActiveInHierarchy: true }, everyFrame: () => character.GetAbility<Use>()!.Start());
            Assert.InRange(star!.Get<ParticleSystem>()!.size.Y / 2 - star.Transform.LocalPosition.X, 0, most);
            arena.Until(() => muzzle.FindDeep("Star") is null);
        }
    }

    [Fact]
    public void A_weapon_bought_in_a_match_comes_into_the_hand()
    {
        using var arena = new Arena();
        var player = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren");
        var (loadout, inventory) = (player.Get<CharacterLoadout>()!, player.Get<Inventory>()!);
        var pistol = inventory.GetItem(0, ItemType.Of(WeaponClass.Pistol))!;
        loadout.CheckExchangeWeapon(pistol.Get<WeaponSettings>()!.WeaponUpgradeRecord!.id);
        Assert.Same(pistol, inventory.GetItem(0, ItemType.Of(WeaponClass.Pistol)));

        loadout.CheckExchangeWeapon(DBManager.weaponTable.First(weapon => weapon.weaponName == "Bulwark").id);
        arena.Step(0.1f);
        Assert.Equal(4, inventory.AllItems.Count);
        Assert.Equal(WeaponClass.Shotgun, inventory.Held?.weaponClass);
        Assert.Equal(7, inventory.Held?.Action?.ClipCount);
        Assert.Equal(8, inventory.DefaultLoadout.Count);

        // Bought between two lives, a weapon replaces the one that the player died with.
        inventory.Equip(inventory.GetItem(0, ItemType.Of(WeaponClass.AssaultRifle)));
        player.Get<Health>()!.ImmediateDeath();
        var harrier = DBManager.weaponTable.First(weapon => weapon.weaponName == "Harrier");
        App.Instance.Dispatch(NotificationType.OnBuyInventoryItemInGame, BuyInventoryItemParams.Create([new BoughtItem(harrier.idItem, 1)]));
        var respawner = player.Get<CharacterRespawner>()!;
        respawner.PositioningMode = PositioningMode.None;
        respawner.Respawn();
        arena.Step(0.1f);
        Assert.Equal(("Harrier", 20), (inventory.Held?.Owner.Name, inventory.Held?.Action?.ClipCount));
    }

    [Fact]
    public void Aim_assist_keeps_the_view_on_who_is_under_the_crosshair()
    {
        using var arena = new Arena();
        var camera = arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy().Get<CameraController>()!;
        GameSettings.Instance.IsAimAssistEnabled = true;
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel");
        arena.User.isBattleTutorialFinished = true;
        var target = arena.Add(isPlayers: false, new Vector3(0, 0, -8), 1);
        camera.AttachCharacter(shooter);
        camera.Pitch = -4;
        shooter.Get<CharacterLocomotion>()!.Yaw = 1;

        arena.Step(1);

        var seen = camera.LookPosition + camera.LookForward * 8;
        Assert.InRange(Vector3.Distance(seen, target.Transform.Position + new Vector3(0, 1.2f, 0)), 0, 0.05f);
    }

    /// <summary>The reload begins as soon as the gun may be used, while the hands still take it up.</summary>
    [Theory]
    [InlineData("Kestrel", Key.D1)]
    [InlineData("Finch", Key.D2)]
    [InlineData("Bulwark", Key.D3)]
    [InlineData("Hexad", Key.D7)]
    public void Hands_and_gun_reload_together_right_after_a_change_of_weapon(string weapon, Key key)
    {
        using var game = new HandsOn(weapon, "Talon");
        game.Played.Press().Wait(6).Release();
        game.Play(0.5f);
        game.Played.Strike(Key.D6);
        game.Play(0.8f);
        game.Played.Strike(key);
        game.Play();
        var arms = game.Player.Get<AnimatorMonitor>()!.arms!;
        for (var i = 0; i < 60 && !game.Player.IsActive<Reload>(); i++)
        {
            game.Played.Strike(Key.R);
            game.World.Step(1 / 60f);
        }
        game.Step(0.05f);
        Assert.Matches("Reload|Shells", arms.CurrentState());
    }

    [Fact]
    public void Who_aims_inspects_nothing_and_neither_later()
    {
        using var game = new HandsOn("Kestrel");
        game.Played.Press(MouseButton.Right);
        game.Play(0.5f);
        game.Played.Strike(Key.V);
        game.Play(0.5f);
        game.Played.Release(MouseButton.Right);
        for (var i = 0; i < 60; i++)
        {
            game.World.Step(1 / 60f);
            Assert.DoesNotContain("Inspect", game.Player.Get<AnimatorMonitor>()!.arms!.CurrentState());
        }
        game.Played.Strike(Key.V);
        game.Play(0.5f);
        Assert.Contains("Inspect", game.Player.Get<AnimatorMonitor>()!.arms!.CurrentState());
    }

    [Fact]
    public void An_inspection_ends_by_itself_or_for_a_shot()
    {
        using var arena = new Arena();
        var character = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel").Get<CharacterLocomotion>()!;
        arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy().Get<CameraController>()!.AttachCharacter(character.Owner);
        var inspect = character.GetAbility<Inspect>()!;
        arena.Step(0.5f);
        Assert.True(inspect.Start());
        arena.Step(1);
        Assert.True(inspect.IsActive);
        Assert.InRange(arena.Until(() => !inspect.IsActive), 1.5f, 2.5f);

        Assert.True(inspect.Start());
        Assert.True(character.GetAbility<Use>()!.Start());
        Assert.False(inspect.IsActive);
    }
}
