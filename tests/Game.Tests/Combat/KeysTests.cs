using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Combat;

public sealed class KeysTests
{
    [Fact]
    public void Keys_walk_sprint_jump_and_contradict_each_other()
    {
        using var game = new HandsOn("Kestrel", "Heron");
        game.Played.Down(Key.W);
        game.Play(0.3f);
        Assert.InRange(game.Way(1), 3.7f, 3.9f);
        game.Played.Down(Key.LeftShift);
        game.Play(0.3f);
        Assert.InRange(game.Way(1), 5.5f, 5.9f);
        // With a heavy weapon in hand there is no sprint.
        game.Played.Strike(Key.D5);
        game.Play(0.5f);
        Assert.InRange(game.Way(1), 3.7f, 3.9f);
        game.Played.Down(Key.S);
        game.Play(0.3f);
        Assert.Equal(0, game.Way(0.5f), 0.01f);
        Assert.False(game.Player.IsActive<SpeedChange>());

        game.Played.Strike(Key.Space);
        game.Play(0.1f);
        Assert.False(game.Player.Grounded);
        // A moment before the ground: the press is not lost.
        for (var i = 0; i < 100 && game.Player.Velocity.Y > -4; i++)
            game.Step(0.01f);
        game.Played.Strike(Key.Space);
        game.Play(0.2f);
        Assert.False(game.Player.Grounded);
    }

    [Fact]
    public void A_press_answers_in_its_own_frame()
    {
        using var game = new HandsOn("Kestrel");
        game.Played.Down(Key.W).Press(MouseButton.Right);
        game.World.Step(0.02f);
        Assert.True(game.Player.Velocity.Length() > 0.5f);
        game.World.Step(0.02f);
        Assert.True(game.Player.IsActive<Aim>());
        game.Played.Release(MouseButton.Right).Press();
        game.World.Step(0.02f);
        Assert.False(game.Player.IsActive<Aim>());
        var rounds = game.Player.Get<Inventory>()!.Held!.Action!.ClipCount;
        game.World.Step(0.02f);
        Assert.Equal(rounds - 1, game.Player.Get<Inventory>()!.Held!.Action!.ClipCount);
    }

    /// <summary>An empty gun gives way to the knife late in a frame: in the next one nothing has asked yet what the hand holds.</summary>
    [Fact]
    public void The_key_for_grenades_rests_from_the_moment_the_knife_is_in_hand()
    {
        using var game = new HandsOn("Kestrel", "Talon");
        var inventory = game.Player.Get<Inventory>()!;
        var knife = inventory.GetItem(0, ItemType.Of(WeaponClass.Knife));
        inventory.Equip(knife);
        game.Played.Strike(Key.G);
        game.Play(0.1f);
        Assert.Same(knife, inventory.Held);
        inventory.Equip(inventory.GetItem(0, ItemType.Of(WeaponClass.AssaultRifle)));
        Assert.True(game.Controls.GrenadeButton!.Button!.IsInteractable);
    }

    /// <summary>
    /// The player sprints, opens a menu and closes it. The character then stands still, whether the keys were let go meanwhile or not.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_key_stays_stuck_behind_a_menu_or_another_window(bool isMenu)
    {
        using var game = new HandsOn("Kestrel");
        game.Played.Down(Key.W).Down(Key.LeftShift).Press();
        game.Play(0.2f);
        Assert.True(Input.IsPointerCaptured);
        Assert.True(game.Player.IsActive<SpeedChange>() && game.Player.IsActive<Use>());

        if (isMenu)
            App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SettingsScreen));
        else
            game.World.TellFocus(false);
        game.Step(0.3f);
        Assert.False(Input.IsPointerCaptured);
        Assert.Equal(0, game.Way(0.3f), 0.01f);
        Assert.False(game.Player.IsActive<Use>());

        if (isMenu)
            App.Instance.Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.SettingsScreen, instant: false));
        else
            game.World.TellFocus(true);
        game.Step(0.4f);
        Assert.True(Input.IsPointerCaptured);
        Assert.Equal(0, game.Way(0.3f), 0.01f);
        game.Played.Up(Key.W).Down(Key.W);
        game.Play(0.2f);
        Assert.True(game.Way(0.5f) > 1);
    }

    /// <summary>The controls were hidden when the window got the keyboard back, as after a death meanwhile.</summary>
    [Fact]
    public void Who_comes_back_to_the_window_between_two_lives_plays_the_next()
    {
        using var game = new HandsOn("Kestrel");
        game.World.TellFocus(false);
        game.Step(0.1f);
        game.Controls.Owner.SetActive(false);
        game.World.TellFocus(true);
        game.Controls.Owner.SetActive(true);
        game.Played.Down(Key.W);
        game.Play(0.2f);
        Assert.True(game.Way(0.5f) > 1);
    }

    /// <summary>While the level loads there is no character yet; on the walk to the next wave the controls are hidden.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_holds_the_keys_that_walk_begins_match_and_wave_walking(bool isMatch)
    {
        using var game = new HandsOn("Kestrel");
        var camera = game.Camera;
        if (isMatch)
            camera.AttachCharacter(null);
        else
            game.Controls.Owner.SetActive(false);
        game.Step(0.2f);
        game.Played.Down(Key.W);
        game.Play(0.3f);
        if (isMatch)
            camera.AttachCharacter(game.Player.Owner);
        else
            game.Controls.Owner.SetActive(true);
        game.Step(0.3f);
        Assert.True(game.Way(0.5f) > 1.5f);
    }

    [Fact]
    public void The_click_that_chooses_an_emoticon_is_no_shot()
    {
        using var game = new HandsOn("Kestrel");
        game.Played.Press();
        game.Play(0.2f);
        game.Played.Down(Key.E).Release().Press();
        game.Play(0.2f);
        Assert.False(Input.IsPointerCaptured);
        game.Played.Up(Key.E);
        game.Play(0.2f);
        Assert.Equal((true, false), (Input.IsPointerCaptured, game.Player.IsActive<Use>()));
        game.Played.Release().Press();
        game.Play(0.2f);
        Assert.True(game.Player.IsActive<Use>());
    }

    [Fact]
    public void A_click_on_an_emoticon_gives_the_mouse_back_while_the_key_is_still_held()
    {
        using var game = new HandsOn("Kestrel");
        var faces = LayEmoticons(game);
        var sent = 0;
        NamedEvents.Register(game.Player.Owner, CharacterEvents.PlayerPlaying, (PlayerPlayingEvent _, object? _) => sent++);
        for (var i = 1; i <= 2; i++)
        {
            game.Played.Down(Key.E);
            game.Play(0.2f);
            Assert.False(Input.IsPointerCaptured);
            game.Played.Click(PlayedInput.MiddleOf(faces.FindDeep("RowRare")!.Transform.GetChild(1).Owner));
            game.Play(0.2f);
            Assert.Equal((i, true), (sent, Input.IsPointerCaptured));
            game.Played.Up(Key.E);
            game.Play(0.2f);
            Assert.Equal((i, true), (sent, Input.IsPointerCaptured));
        }
    }

    /// <summary>The first half has given the mouse back to the fight, where the weapon is in hand already. A press that lasts is meant for it.</summary>
    [Theory]
    [InlineData(Key.Q)]
    [InlineData(Key.E)]
    public void The_second_half_of_a_double_click_in_a_list_is_no_shot(Key list)
    {
        using var game = new HandsOn("Kestrel", "Wren");
        game.World.Module<PointerModule>().DoubleClickSeconds = 0.25;
        var faces = LayEmoticons(game);
        game.Step(1.5f);
        Assert.Equal(0, Shots(lasts: false));
        Assert.True(Shots(lasts: true) > 0);

        int Shots(bool lasts)
        {
            game.Played.Down(list);
            game.Play(0.6f);
            var held = game.Player.Get<Inventory>()!.Held!;
            var rounds = held.Action!.ClipCount;
            var place = list == Key.Q ? TileOf(game, held.weaponClass == WeaponClass.Pistol ? "2" : "1")
                : PlayedInput.MiddleOf(faces.FindDeep("RowRare")!.Transform.GetChild(1).Owner);
            game.Played.MoveTo(place).Press().Wait(5).Release().Wait(5).Press().Wait(lasts ? 30 : 5).Release().Up(list);
            game.Play(0.5f);
            return rounds - held.Action.ClipCount;
        }
    }

    /// <summary>Who clicks again and again to come back into the fight doesn't click a list.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_first_shot_waits_for_no_click_before_the_fight(bool isMenu)
    {
        using var game = new HandsOn("Kestrel");
        game.World.Module<PointerModule>().DoubleClickSeconds = 0.25;
        var respawner = game.Player.Get<CharacterRespawner>()!;
        respawner.PositioningMode = PositioningMode.None;
        game.Step(1.5f);
        if (isMenu)
            App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SettingsScreen));
        else
            game.Player.Get<CharacterHealth>()!.ImmediateDeath();
        game.Step(1);
        game.Played.Press().Wait(3).Release();
        game.Play();
        if (isMenu)
            App.Instance.Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.SettingsScreen, instant: true));
        else
            respawner.Respawn();
        game.Step(0.05f);
        game.Played.Press();
        game.Play(0.05f);
        Assert.True(game.Player.IsActive<Use>());
    }

    /// <summary>On a screen to touch, the second tap would go back to the last weapon.</summary>
    [Fact]
    public void A_double_click_in_the_list_takes_the_weapon_and_keeps_it()
    {
        using var game = new HandsOn("Kestrel", "Wren");
        game.User.doubleTapAction = (int)DoubleTapAction.WeaponSwitch;
        game.Player.Owner.Add<DoubleTapSwitcher>();
        game.Step(1.5f);
        game.Played.Down(Key.Q);
        game.Play(0.5f);
        game.Played.MoveTo(TileOf(game, "2")).Press().Wait(3).Release().Wait(3).Press().Wait(3).Release().Up(Key.Q);
        game.Play(0.7f);
        Assert.Equal(WeaponClass.Pistol, game.Player.Get<Inventory>()!.Held!.weaponClass);
    }

    /// <summary>The knife's key would take it out again at once, and that of the list the weapon below the pointer.</summary>
    [Theory]
    [InlineData(Key.F, Key.D2)]
    [InlineData(Key.F, Key.Q)]
    [InlineData(Key.Q, Key.D2)]
    public void A_key_that_is_still_held_undoes_no_later_choice(Key held, Key later)
    {
        using var game = new HandsOn("Kestrel", "Wren", "Talon");
        var inventory = game.Player.Get<Inventory>()!;
        game.Step(1.5f);
        game.Played.Strike(Key.D2);
        game.Play(0.5f);
        game.Played.Strike(Key.D1);
        game.Play(0.5f);
        game.Played.Down(held);
        game.Play(0.5f);
        game.Played.MoveTo(TileOf(game, "1"));
        game.Play(0.1f);
        game.Played.Strike(later);
        game.Play(0.5f);
        var chosen = later == Key.Q ? WeaponClass.AssaultRifle : WeaponClass.Pistol;
        Assert.Equal((chosen, true), (inventory.Held!.weaponClass, Input.IsPointerCaptured));
        game.Played.Up(held);
        game.Play(0.5f);
        Assert.Equal(chosen, inventory.Held.weaponClass);
        game.Played.Down(Key.F);
        game.Play(0.5f);
        Assert.Equal(WeaponClass.Knife, inventory.Held.weaponClass);
    }

    /// <summary>While he holds the key of a list, and perhaps the mouse's button too.</summary>
    [Theory]
    [InlineData("menu", false)]
    [InlineData("menu", true)]
    [InlineData("window", false)]
    [InlineData("window", true)]
    [InlineData("death", false)]
    [InlineData("death", true)]
    public void What_comes_between_a_player_and_his_choice_chooses_nothing(string what, bool isPressing)
    {
        using var game = new HandsOn("Kestrel", "Wren");
        var faces = LayEmoticons(game);
        var respawner = game.Player.Get<CharacterRespawner>()!;
        respawner.PositioningMode = PositioningMode.None;
        var sent = 0;
        NamedEvents.Register(game.Player.Owner, CharacterEvents.PlayerPlaying, (PlayerPlayingEvent kind, object? _) => sent += kind == PlayerPlayingEvent.Emoticon ? 1 : 0);
        game.Step(1.5f);
        game.Played.Down(Key.Q);
        game.Play(0.5f);
        var held = game.Player.Get<Inventory>()!.Held;
        game.Played.MoveTo(TileOf(game, held!.weaponClass == WeaponClass.Pistol ? "1" : "2"));
        Interrupt();
        Assert.Same(held, game.Player.Get<Inventory>()!.Held);

        game.Played.Down(Key.E);
        game.Play(0.2f);
        game.Played.MoveTo(PlayedInput.MiddleOf(faces.FindDeep("RowRare")!.Transform.GetChild(1).Owner));
        Interrupt();
        Assert.Equal(0, sent);

        void Interrupt()
        {
            if (isPressing)
                game.Played.Press();
            game.Play(0.1f);
            if (what == "menu")
                App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SettingsScreen));
            else if (what == "window")
                game.World.TellFocus(false);
            else
                game.Player.Get<CharacterHealth>()!.ImmediateDeath();
            // The button comes up by itself when the window is left, and by the hand a little later otherwise.
            game.Played.Wait(what == "window" ? 0 : 5).Release().Up(Key.Q).Up(Key.E);
            game.Play(0.3f);
            if (what == "menu")
                App.Instance.Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.SettingsScreen, instant: false));
            else if (what == "window")
                game.World.TellFocus(true);
            else
                respawner.Respawn();
            // Who has just come can't die.
            game.Step(what == "death" ? 4 : 0.5f);
        }
    }

    /// <summary>In the fight this key opens the chat.</summary>
    [Fact]
    public void Enter_on_the_button_that_closes_the_menu_does_no_more_than_that()
    {
        using var game = new HandsOn("Kestrel");
        var match = new TeamDeathMatchModeResult { TeamPoints = [1, 2], PlayersInfos = [] };
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.GameInfoScreen, ViewCreationOptions.NoShroud, new OpenGameInfoScreenParams(MatchInfoScreen.TypeOpen.Pause, match)));
        game.Step(0.3f);
        while (game.World.Module<PointerModule>().Focused?.Name != "Resume")
        {
            game.Played.Strike(Key.Tab);
            game.Play(0.1f);
        }
        game.Played.Strike(Key.Enter);
        game.Play(0.3f);
        Assert.Null(game.World.Find<BaseViewController>());
    }

    /// <summary>If the pointer were free, a click beside the window would leave the game just before the next wave.</summary>
    [Fact]
    public void Hidden_controls_rest_but_keep_the_pointer()
    {
        using var game = new HandsOn("Kestrel");
        game.Played.Press();
        game.Play(0.2f);
        game.Controls.Owner.SetActive(false);
        game.Step(0.2f);
        Assert.True(Input.IsPointerCaptured);
        Assert.False(game.Player.IsActive<Use>());
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SettingsScreen));
        game.Step(0.3f);
        Assert.False(Input.IsPointerCaptured);
    }

    /// <summary>Whoever holds the keys that walk goes on walking. Weapons wait for a new press.</summary>
    [Fact]
    public void Death_frees_the_pointer_and_the_next_life_begins_with_calm_hands()
    {
        using var game = new HandsOn("Kestrel");
        game.Played.Down(Key.W).Press(MouseButton.Right).Press();
        game.Play(0.3f);
        var respawner = game.Player.Get<CharacterRespawner>()!;
        respawner.PositioningMode = PositioningMode.None;
        game.Player.Get<CharacterHealth>()!.ImmediateDeath();
        game.Step(0.3f);
        Assert.False(Input.IsPointerCaptured || game.Player.IsActive<Aim>());
        Assert.Equal(0, game.Way(0.3f), 0.01f);

        game.Played.Down(Key.LeftShift);
        game.Play(0.1f);
        respawner.Respawn();
        game.Step(0.3f);
        Assert.True(Input.IsPointerCaptured);
        Assert.True(game.Way(0.5f) > 2.5f);
        Assert.False(game.Player.IsActive<Aim>() || game.Player.IsActive<Use>());
        Assert.True(game.Player.Owner.GetInChildren<FirstPersonObjects>(evenInactive: true)!.Owner.IsActiveInHierarchy);
        game.Played.Release(MouseButton.Right).Press(MouseButton.Right);
        game.Play(0.3f);
        Assert.True(game.Player.IsActive<Aim>());

        // A menu between two lives stops him as any other does.
        game.Player.Get<CharacterHealth>()!.ImmediateDeath();
        game.Step(0.3f);
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SettingsScreen));
        game.Step(0.3f);
        App.Instance.Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.SettingsScreen, instant: false));
        game.Step(0.4f);
        respawner.Respawn();
        game.Step(0.3f);
        Assert.Equal(0, game.Way(0.3f), 0.01f);
    }

    /// <summary>Tab shows the standings, and Space begins the next life: together they mustn't buy what the screen offers meanwhile.</summary>
    [Fact]
    public void Keys_press_nothing_on_the_screen_between_two_lives()
    {
        using var game = new HandsOn("Kestrel");
        var presses = 0;
        var offer = game.World.Content.Load<Button>("Ui/Button")!.Copy(game.Controls.Transform.Parent!);
        offer.OnClick.Add(() => presses++);
        Strike();
        Assert.Equal(0, presses);

        game.Player.Get<CharacterHealth>()!.ImmediateDeath();
        game.Step(0.3f);
        Assert.False(Input.IsPointerCaptured);
        Strike();
        Assert.Equal(0, presses);

        // Where the fight is over, they press what they have chosen.
        game.Controls.Owner.Destroy();
        game.Step(0.1f);
        Strike();
        Assert.Equal(1, presses);

        void Strike()
        {
            game.Played.Strike(Key.Tab).Strike(Key.Space);
            game.Play(0.1f);
        }
    }

    /// <summary>The second of two clicks comes before the gun is ready. It fires as soon as that is, and once only.</summary>
    [Theory]
    [InlineData("Heron", 0.65f, 1 / 30f)]
    [InlineData("Heron", 0.65f, 1 / 144f)]
    [InlineData("Wren", 0.1f, 1 / 60f)]
    [InlineData("MP5", 0.06f, 1 / 60f)]
    public void A_click_that_comes_a_little_early_counts(string weapon, float between, float frame)
    {
        using var game = new HandsOn(weapon);
        var gun = (ShootableWeapon)game.Player.Get<Inventory>()!.Held!.Action!;
        Click(game, between, frame);
        Assert.Equal(1, gun.ClipSize - gun.ClipRemaining);
        Click(game, gun.UseRate - between + 0.1f, frame);
        Assert.Equal(2, gun.ClipSize - gun.ClipRemaining);
        Run(game, 1, frame);
        Assert.Equal(2, gun.ClipSize - gun.ClipRemaining);
    }

    [Fact]
    public void The_key_for_a_reload_counts_while_the_gun_is_still_being_drawn()
    {
        using var game = new HandsOn("Kestrel", "Wren");
        Click(game, 0.5f, 1 / 60f);
        game.Played.Strike(Key.D2);
        game.Play(0.6f);
        Click(game, 0.5f, 1 / 60f);
        game.Played.Strike(Key.D1).Strike(Key.R);
        game.Play(0.5f);
        Assert.True(game.Player.IsActive<Reload>());

        // Whoever needs the other gun after all has it ready.
        game.Played.Strike(Key.D2);
        game.Play(0.6f);
        game.Played.Strike(Key.D1).Strike(Key.R).Strike(Key.D2);
        game.Play(0.5f);
        Assert.False(game.Player.IsActive<Reload>());

        // The empty rifle gives way to the pistol, which is needed as it is.
        var inventory = game.Player.Get<Inventory>()!;
        game.Played.Strike(Key.D1).Press();
        while (inventory.Held!.weaponClass != WeaponClass.Pistol || inventory.GetItem(0, ItemType.Of(WeaponClass.AssaultRifle))!.Action!.ClipCount > 0)
            game.Play(0.01f);
        game.Played.Release().Strike(Key.R);
        game.Play(0.5f);
        Assert.False(game.Player.IsActive<Reload>());
    }

    [Fact]
    public void A_leap_that_death_prevents_is_not_made_up_for_in_the_next_life()
    {
        using var game = new HandsOn("Kestrel");
        var respawner = game.Player.Get<CharacterRespawner>()!;
        respawner.PositioningMode = PositioningMode.None;
        game.Played.Strike(Key.Space);
        game.Play(0.2f);
        game.Played.Strike(Key.Space);
        game.Play();
        game.Player.Get<CharacterHealth>()!.ImmediateDeath();
        game.Step(1);
        respawner.Respawn();
        game.World.Step(1 / 60f);
        game.World.Step(1 / 60f);
        Assert.True(game.Player.Grounded);
    }

    [Fact]
    public void A_shot_that_comes_before_the_first_shell_leaves_nothing_of_the_reload()
    {
        using var game = new HandsOn("Kestrel", "Bulwark");
        game.Played.Strike(Key.D3);
        game.Play(1);
        Click(game, 0.5f, 1 / 60f);
        game.Played.Strike(Key.D1);
        game.Play(0.6f);
        game.Played.Strike(Key.D3).Strike(Key.R).Press().Wait(60).Release();
        for (var frame = 0; frame < 150; frame++)
            game.World.Step(1 / 60f);
        Assert.False(game.Player.IsActive<Reload>());
        Assert.Equal("RifleIdle", game.Player.Get<AnimatorMonitor>()!.arms!.CurrentState());
    }

    [Fact]
    public void The_key_for_a_reload_is_forgotten_when_the_magazine_is_full()
    {
        using var game = new HandsOn("Kestrel");
        game.Play(0.5f);
        game.Played.Strike(Key.R).Press();
        game.Play(0.3f);
        var gun = (ShootableWeapon)game.Player.Get<Inventory>()!.Held!.Action!;
        Assert.True(gun.ClipRemaining < gun.ClipSize);
        Assert.False(game.Player.IsActive<Reload>());
    }

    /// <summary>The menu opens, or the emoticons that take the pointer.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_early_click_is_forgotten_when_the_player_turns_to_something_else(bool isMenu)
    {
        using var game = new HandsOn("Heron");
        var gun = game.Player.Get<Inventory>()!.Held!.Action!;
        var rounds = gun.ClipCount;
        Click(game, 0.7f, 1 / 60f);
        Click(game, 0.03f, 1 / 60f);
        if (isMenu)
            App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SettingsScreen));
        else
            game.Played.Down(Key.E);
        game.Play(1);
        Assert.Equal(rounds - 1, gun.ClipCount);
    }

    [Theory]
    [InlineData(0.05f, false, 1)]
    [InlineData(0.25f, false, 1)]
    [InlineData(0.05f, true, 0)]
    public void A_tap_of_the_knifes_key_is_one_stab_unless_the_player_goes_on_to_another_weapon(float held, bool goesOn, int expected)
    {
        using var game = new HandsOn("Kestrel", "Wren", "Talon");
        var inventory = game.Player.Get<Inventory>()!;
        var stabs = 0;
        inventory.GetItem(0, ItemType.Of(WeaponClass.Knife))!.Action!.UseEvent.Add(() => stabs++);
        game.Played.Down(Key.F);
        game.Play(held);
        game.Played.Up(Key.F);
        if (goesOn)
            game.Played.Strike(Key.D2);
        game.Play(1.2f);
        Assert.Equal((expected, goesOn ? WeaponClass.Pistol : WeaponClass.Knife), (stabs, inventory.Held!.weaponClass));
    }

    [Fact]
    public void While_the_button_is_held_the_player_aims_with_whatever_gun_comes_into_the_hand()
    {
        using var game = new HandsOn("Kestrel", "Wren", "Talon", "Ember", "Heron");
        var inventory = game.Player.Get<Inventory>()!;
        game.Played.Press(MouseButton.Right);
        foreach (var (key, gun, isAiming) in new[]
        {
            (Key.D2, WeaponClass.Pistol, true), (Key.D5, WeaponClass.SniperRifle, true), (Key.G, WeaponClass.SniperRifle, true),
            (Key.D6, WeaponClass.Knife, false), (Key.D1, WeaponClass.AssaultRifle, true),
        })
        {
            game.Played.Strike(key);
            game.Play(1.6f);
            Assert.Equal((gun, isAiming), (inventory.Held!.weaponClass, game.Player.IsActive<Aim>()));
        }

        // The empty gun gives way to the pistol.
        var rifle = (ShootableWeapon)inventory.Held!.Action!;
        game.Played.Press();
        while (rifle.ClipRemaining > 0)
            game.Play(0.1f);
        game.Played.Release();
        game.Play(0.6f);
        Assert.Equal((WeaponClass.Pistol, true), (inventory.Held.weaponClass, game.Player.IsActive<Aim>()));

        // The empty pistol stays in hand, and in aim until it is reloaded.
        var changes = new List<bool>();
        NamedEvents.Register(game.Player.Owner, CharacterEvents.AimAbilityStart, (bool isOn, bool _) => changes.Add(isOn));
        game.Played.Press();
        while (!game.Player.IsActive<Reload>())
            game.Play(0.01f);
        game.Played.Release();
        game.Play(3);
        Assert.Equal([false, true], changes);

        game.Played.Release(MouseButton.Right);
        game.Play(0.1f);
        Assert.False(game.Player.IsActive<Aim>());
        // An aim that is switched on by the control on the screen ends with the gun.
        game.Controls.OnButtonClickAim();
        game.Step(0.2f);
        Assert.True(game.Player.IsActive<Aim>());
        game.Played.Strike(Key.D5);
        game.Play(1);
        Assert.False(game.Player.IsActive<Aim>());
    }

    /// <summary>The hand moves the mouse by the same way in frames of any length, in windows of any size, with rests between, also in a sprint.</summary>
    [Theory]
    [InlineData(1 / 144f, 1920, 1080, false)]
    [InlineData(1 / 10f, 1920, 1080, false)]
    [InlineData(1 / 60f, 3840, 2160, false)]
    [InlineData(1 / 60f, 1920, 1080, true)]
    public void The_mouse_turns_the_view_as_far_as_the_hand_moved(float frame, int width, int height, bool isSprinting)
    {
        using var game = new HandsOn("Kestrel");
        if (isSprinting)
            game.Played.Down(Key.W).Down(Key.LeftShift);
        game.Play(0.2f);
        Assert.Equal(isSprinting, game.Player.IsSprinting);
        game.World.Module<CameraModule>().PixelSize = new Vector2(width, height);
        var scale = game.World.Module<CameraModule>().PixelScale;
        game.World.Step(frame);
        var (yaw, pitch) = (game.Player.Yaw, game.Camera.Pitch);
        var place = new Vector2(900, 500);
        game.Played.MoveTo(place);
        game.World.Step(frame);
        (yaw, pitch) = (game.Player.Yaw, game.Camera.Pitch);
        for (var i = 0; i < 40; i++)
        {
            // Counts of the mouse are pixels of the window.
            if (i % 5 != 0)
                game.Played.MoveTo(place += new Vector2(10, 5) / scale);
            game.World.Step(frame);
        }
        var degrees = game.Controls.Keys!.mouseScale * GameSettings.Instance.DefaultLookSensitivity.X;
        Assert.Equal(-320 * degrees, game.Player.Yaw - yaw, 0.01f);
        Assert.Equal(160 * degrees, game.Camera.Pitch - pitch, 0.01f);
    }

    private static SceneObject LayEmoticons(HandsOn game) =>
        game.World.Content.Load<SceneObject>("Ui/Match/Hud/Emoticons")!.Copy(game.Controls.Transform);

    /// <summary>Where the list shows the weapon that this key takes.</summary>
    private static Vector2 TileOf(HandsOn game, string key)
    {
        var tile = game.World.FindAll<EquipWeaponSlotItem>(evenInactive: true).Find(tile => tile.keyName?.Text == key)!.Transform.Position;
        return new Vector2(tile.X, tile.Y);
    }

    /// <summary>As a hand clicks: the button is down for a twentieth of a second.</summary>
    private static void Click(HandsOn game, float seconds, float frame)
    {
        game.Played.Press();
        Run(game, 0.05f, frame);
        game.Played.Release();
        Run(game, seconds - 0.05f, frame);
    }

    private static void Run(HandsOn game, float seconds, float frame)
    {
        for (var end = game.World.Clock.Now + seconds; game.World.Clock.Now < end - frame / 2;)
            game.World.Step(frame);
    }
}
