using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Match;

public sealed class TutorialLessonTests
{
    /// <summary>Whatever the player tries first, only the right thing ends a lesson, and all lessons can be finished.</summary>
    [Fact]
    public void Each_lesson_waits_for_its_own_deed()
    {
        using var game = new PlayerGame();
        game.GiveFirstItems();
        game.User.isBattleTutorialFinished = false;
        game.World.LayViews();
        App.Instance.Get<NetService>()!.ConnectAndJoinRandomRoom((int)GameModes.Tutorial, level => App.Instance.Get<LevelLoaderService>()!.LoadLevel(level, true));
        game.Until(() => game.World.Find<GameScreen>() is not null);
        // A newcomer without a body yet has neither health nor a score to read.
        var screen = game.World.Find<GameScreen>()!;
        Assert.Equal((false, 0), (screen.TimerGroup!.IsActive, screen.Monitors!.Get<CanvasGroup>()!.Alpha));
        game.Until(() =>
        {
            Assert.False(screen.HealthGroup!.IsActive && screen.Monitors.Get<CanvasGroup>()!.Alpha > 0, "his health is seen before its lesson");
            return game.World.Find<TutorialManager>() is { CurrentStep: 1 };
        });
        var lessons = game.World.Find<TutorialManager>()!;
        var controls = game.World.Find<VirtualControlsManager>()!;
        var player = game.World.Find<LocalPlayer>()!;
        var gun = player.Get<Inventory>()!;

        var fire = controls.FireButton!.Owner;
        game.World.Step(0.02f);
        Assert.False(fire.IsActiveInHierarchy);
        StayIn(1, () => Stand(3), () => Hit(1), controls.OnButtonClickAim, controls.DisableAim, () => Equip(WeaponClass.Pistol));
        Reach(2, () => controls.Touchpad!.TellPress());
        StayIn(2, () => Stand(3), () => Stand(2), () => Equip(WeaponClass.Knife));
        Reach(3, () => Stand(1));
        StayIn(3, () => Stand(1), () => Stand(3), () => Hit(2));
        Reach(4, () => Stand(2));
        // The player stood in the place before the lesson asked for it.
        Reach(5, () => Stand(3));
        Equip(WeaponClass.AssaultRifle);
        Assert.True(fire.IsActiveInHierarchy);
        StayIn(5, () => Hit(3), () => Hit(1), () => Hit(1), controls.OnButtonClickAim, controls.DisableAim);
        Reach(6, () => Hit(2));
        StayIn(6, () => Hit(4), controls.OnButtonClickAim, controls.DisableAim);
        var list = controls.SwitchWeaponButton!.Get<SwithWeaponPopup>()!;
        list.OnSwitchWeaponDown();
        Assert.Equal((null, true), (game.World.Find("Highlight"), game.World.Find("Choice")?.IsActiveInHierarchy));
        // Held by its key, the list lies around the mouse: between the weapons, each is to be seen.
        list.HoldKey(true);
        list._content!.Transform.Position += new Vector3(Input.PointerPosition - PlayedInput.MiddleOf(list._content.Owner), 0);
        game.World.Step(0.02f);
        Assert.All(list.Owner.GetAllInChildren<EquipWeaponSlotItem>(), tile => Assert.Equal(1, tile.Get<CanvasGroup>()!.Alpha));
        Reach(7, () => Equip(WeaponClass.Pistol));
        StayIn(7, () => Equip(WeaponClass.Knife), () => Equip(WeaponClass.Pistol));
        Reach(8, controls.OnButtonClickAim);
        StayIn(8, () => Hit(5), () => Hit(3));
        Reach(9, () => Hit(4));
        Reach(10, controls.DisableAim);
        StayIn(10, () => Hit(7), () => Hit(6));
        Assert.Equal((false, true), (game.User.isBattleTutorialFinished, Input.IsPointerCaptured));
        Hit(5);
        game.Until(() => game.World.Find("End") is { IsActiveInHierarchy: true });
        game.World.Step(0.02f);
        Assert.False(Input.IsPointerCaptured);
        Assert.True(game.User.isBattleTutorialFinished);

        // Enter presses the only button, unless it is meant for something in front.
        var keys = game.World.Module<InputModule>().Played;
        LeavePanel.Show();
        keys.Strike(Key.Enter);
        Steps(1);
        Assert.False(SceneIds.IsInLobby);
        keys.Strike(Key.Escape);
        Steps(1);
        keys.Strike(Key.Escape).Strike(Key.Enter);
        game.Until(() => SceneIds.IsInLobby);

        void StayIn(int step, params ReadOnlySpan<Action> wrongDeeds)
        {
            foreach (var deed in wrongDeeds)
                deed();
            Steps(2.5f);
            Assert.Equal(step, lessons.CurrentStep);
        }

        void Reach(int step, Action deed)
        {
            deed();
            Steps(2.5f);
            Assert.Equal(step, lessons.CurrentStep);
        }

        void Steps(float seconds)
        {
            for (var end = game.World.Clock.Now + seconds; game.World.Clock.Now < end;)
                game.World.Step(0.02f);
        }

        void Stand(int waypoint)
        {
            player.Get<CharacterLocomotion>()!.Teleport(game.World.Find($"Waypoint{waypoint}")!.Transform.Position, Quaternion.Identity);
            Steps(0.1f);
        }

        // What lies flat can't be hit.
        void Hit(int number)
        {
            var target = game.World.Find($"Target{number}")!.Get<TutorialTarget>()!;
            if (target.colliders.TrueForAll(collider => collider.Enabled))
                target.Owner.GetInChildren<ShootTargetHealth>()!.Damage(60, Vector3.Zero, Vector3.UnitZ, 0, player.Owner);
        }

        void Equip(WeaponClass weapon) => gun.Equip(gun.GetItem(0, ItemType.Of(weapon)));
    }
}
