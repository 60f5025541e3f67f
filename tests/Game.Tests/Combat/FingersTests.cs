using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Combat;

public sealed class FingersTests
{
    private const int Ember = 6;

    /// <summary>Beside the stick's zone nothing walks; in it the stick comes to the finger and sprints when it is pushed all the way ahead.</summary>
    [Theory]
    [InlineData(600, 200, 600, 320, 0, false)]
    [InlineData(200, 200, 200, 320, 5.7f, true)]
    [InlineData(200, 200, 300, 290, 3.8f, false)]
    [InlineData(200, 200, 200, 202, 0, false)]
    public void A_finger_pushes_the_stick(float fromX, float fromY, float toX, float toY, float speed, bool isSprinting)
    {
        using var game = new HandsOn();
        game.Played.Touch(0, new Vector2(fromX, fromY)).Wait(2).Touch(0, new Vector2(toX, toY));
        game.Play(0.5f);
        Assert.Equal(speed, game.Way(1), 0.15f);
        Assert.Equal(isSprinting, game.Player.IsActive<SpeedChange>());
        game.Played.Lift(0);
        game.Play(0.3f);
        Assert.Equal(0, game.Way(0.3f), 0.01f);
    }

    [Fact]
    public void Controls_are_whole_for_fingers_and_step_back_for_keys()
    {
        using var game = new HandsOn();
        var (stick, jump) = (game.Controls.Joystick!, game.Controls.Owner.FindDeep("Jump")!.GetInChildren<TouchLook>()!);
        for (var round = 0; round < 2; round++)
        {
            game.Played.Strike(Key.R);
            game.Play(0.6f);
            Assert.Equal((0, stick.signAlpha, jump.signAlpha), (stick.joystickCanvasGroup!.Alpha, stick.keySign!.Alpha, jump.group!.Alpha));
            game.Played.Tap(new Vector2(900, 500));
            game.Play(0.6f);
            Assert.Equal((stick.hideAlpha, 0, 1), (stick.joystickCanvasGroup.Alpha, stick.keySign.Alpha, jump.group.Alpha));
        }
    }

    [Fact]
    public void A_finger_on_the_ground_looks_and_from_the_fire_button_shoots_too()
    {
        using var game = new HandsOn("Kestrel");
        var rounds = Rounds();
        game.Played.Touch(0, new Vector2(1200, 500)).Touch(0, new Vector2(1210, 500)).Touch(0, new Vector2(1310, 500));
        game.Play(0.2f);
        // The first way of a new touch turns nothing.
        Assert.Equal(-100 * FixedTouchField.Scale * 3, game.Player.Yaw, 0.1f);
        Assert.Equal(rounds, Rounds());
        var fire = game.Controls.FireButton!.Transform.Position;
        game.Played.Lift(0).Touch(1, new Vector2(fire.X, fire.Y));
        game.Play(0.3f);
        Assert.True(Rounds() < rounds);
        game.Played.Lift(1);
        game.Play(0.2f);
        rounds = Rounds();
        game.Step(0.5f);
        Assert.Equal(rounds, Rounds());

        int Rounds() => game.Player.Get<Inventory>()!.Held!.Action!.ClipCount;
    }

    /// <summary>A menu lies over the fight, or the player is dead.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Taps_on_anything_but_the_fight_do_nothing_with_weapons(bool isMenu)
    {
        using var game = new HandsOn("Kestrel", "Wren");
        game.User.doubleTapAction = (int)DoubleTapAction.WeaponSwitch;
        var taps = 0;
        game.Player.Owner.Add<DoubleTapSwitcher>().OnDoubleTapAction += () => taps++;
        if (isMenu)
            App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SettingsScreen));
        else
            game.Player.Get<Health>()!.Damage(500);
        game.Step(0.3f);
        var place = new Vector2(1500, 500);
        game.Played.Touch(0, place).Lift(0).Wait(2).Touch(0, place).Lift(0);
        game.Play(0.2f);
        Assert.Equal(0, taps);
    }

    [Fact]
    public void A_grenade_is_gone_once_it_has_left_the_hand()
    {
        using var game = new HandsOn("Kestrel", "Wren", "Ember");
        var fighter = game.Player.Get<UserInfoTraker>()!;
        fighter.PlayerGameInfo!.idWeaponGrenadeUpgrades.Add(Ember);
        UserDBManager.userInventory.AddItem(DBManager.weaponTable.GetRecordById<WeaponRecord>(Ember)!.idItemAmmo, 2, true);
        var before = fighter.GetGrenadeCount();
        game.Controls.GrenadeButton!.OnButtonClick();
        game.Step(0.1f);
        game.Player.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Pistol, force: true);
        game.Step(2);
        Assert.Equal(before, fighter.GetGrenadeCount());
        game.Controls.GrenadeButton.OnButtonClick();
        game.Step(2);
        Assert.Equal(before - 1, fighter.GetGrenadeCount());
    }

    /// <summary>His gun comes into them and is reloaded in the same moment.</summary>
    [Fact]
    public void Who_holds_a_grenade_as_the_wave_ends_sees_his_hands_in_the_next()
    {
        using var game = new HandsOn("Kestrel", "Ember");
        game.Player.GetAbility<Use>()!.Start();
        game.Step(0.3f);
        game.Player.GetAbility<Use>()!.Stop();
        game.Player.Get<Inventory>()!.GiveWay(() => game.Player.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Grenade, force: true));
        game.Step(0.1f);
        Assert.True(game.Player.GetAbility<RailMovement>()!.StartMoving([new() { position = game.Player.Position + new Vector3(0, 0, -7) }], null, null));
        game.Step(1);
        Assert.Equal("RifleReload", game.Player.Get<AnimatorMonitor>()!.arms!.CurrentState());
    }

    /// <summary>Two taps on the right half within a fifth of a second do what the player has chosen.</summary>
    [Theory]
    [InlineData(8, 1500, true)]
    [InlineData(14, 1500, false)]
    [InlineData(8, 500, false)]
    public void A_double_tap_goes_back_to_the_last_weapon(int framesBetween, float x, bool switches)
    {
        using var game = new HandsOn("Kestrel", "Wren");
        game.User.doubleTapAction = (int)DoubleTapAction.WeaponSwitch;
        game.Player.Owner.Add<DoubleTapSwitcher>();
        // A tap and its lift take two frames of the 61 in a second.
        game.Played.Tap(new Vector2(x, 900)).Wait(framesBetween - 2).Tap(new Vector2(x, 900));
        game.Play(0.5f);
        Assert.Equal(switches ? WeaponClass.Pistol : WeaponClass.AssaultRifle, game.Player.Get<Inventory>()!.Held!.weaponClass);
    }
}
