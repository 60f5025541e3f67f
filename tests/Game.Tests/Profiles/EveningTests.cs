using Sixfold.Game.Boot;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;
using static Sixfold.Game.Tests.Match.LobbyOf;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>
/// One player with a desktop and a laptop: whatever happens between them and their servers, the evening's progress isn't lost.
/// </summary>
[Collection(nameof(Alone))]
public sealed class EveningTests : TwoDeviceTests
{
    [Fact]
    public void A_program_left_open_waits_for_the_player_and_takes_up_what_he_has_earned_elsewhere()
    {
        ShareAccount();
        using var idle = LeaveOpen();
        PlayEvening(Laptop);
        idle.Do(game =>
        {
            game.Until(() => ProfileState.Current.IsUndecided);
            // Several small things, each in an upload of its own if there were any.
            for (var i = 0; i < 3; i++)
            {
                game.Data.AddCurrency(MoneyType.SoftCurrency, 1);
                game.Until(() => !UserDBManager.NeedSaveToServer);
                game.Until(() => UserDBManager.NeedSaveToServer);
            }
        });
        Assert.Equal((Before + Evening, false), MoneyOn(Laptop));

        idle.Do(game =>
        {
            GoOnHere(game);
            game.Until(() => !SceneIds.IsInLobby);
            game.Until(() => SceneIds.IsInLobby && game.Backend.IsOnline);
            Assert.Equal((Before + Evening, null), (game.Data.SoftCurrency, game.KeptFile));
            game.Until(() => App.Instance.Get<ChatService>()!.IsConnected);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 7);
            game.Upload();
        });
        Assert.Equal((Before + Evening + 7, false), MoneyOn(Laptop));
    }

    /// <summary>
    /// The server's answer comes late, as on a line that has just woken up: in the last moment before the match, or when that is about to load already.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_is_asked_in_the_match_that_he_has_begun_meanwhile(bool isAsked)
    {
        ShareAccount();
        using var idle = LeaveOpen();
        PlayEvening(Laptop);
        idle.Do(game =>
        {
            game.Until(() => !game.Backend.IsOnline);
            // In this frame the game looks whether he has gone on elsewhere.
            game.World.Step(0.6f);
            if (isAsked)
                game.Until(IsAsked);
            Levels.LoadLevel((int)SceneIds.BlueprintDeathmatchLevels.BlueprintA, true);
            game.Until(() => game.World.ActiveScene.Name == "BlueprintA" && ProfileState.Current.IsUndecided);
            game.Frames(50);
            Assert.False(IsAsked());
        });

        static bool IsAsked() => Views.IsAnyOpen(static view => view.ViewName == ViewName.AlertDialog);
    }

    /// <summary>
    /// The player played on both devices at once. The copy with more matches counts, and the other one is kept in a file.
    /// </summary>
    [Fact]
    public void A_match_that_ended_after_the_player_went_on_elsewhere_is_kept()
    {
        ShareAccount();
        using var idle = LeaveOpen();
        PlayEvening(Laptop);
        idle.Do(game =>
        {
            game.Until(() => ProfileState.Current.IsUndecided);
            Play(game, matches: 1);
            GoOnHere(game);
            game.Until(() => Game.Core.App.IsReloaded);
            Assert.Equal(Before + Evening / 5, MoneyIn(game.KeptFile!));
        });
        Assert.Equal((Before + Evening, false), MoneyOn(Laptop));
    }

    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void An_evening_without_the_server_arrives_once_it_is_back()
    {
        ShareAccount();
        using var open = LeaveOpen();
        var absence = new TaskCompletionSource();
        var restart = Task.Run(() => Server.Restart(absence.Task));
        open.Do(game =>
        {
            game.Until(() => !game.Backend.IsOnline);
            Play(game);
            game.Frames(200);
            absence.SetResult();
            game.Until(() => game.Backend.IsOnline);
            game.Upload();
            Assert.Null(game.KeptFile);
        });
        Wait.For(() => restart);
        Assert.Equal((Before + Evening, false), MoneyOn(Laptop));
    }

    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void A_machine_that_has_slept_asks_before_it_takes_the_players_place()
    {
        ShareAccount();
        using var asleep = LeaveOpen();
        Wait.For(() => Server.Restart());
        using var awake = new GameThread<PlayerGame>(() => Start(Laptop));
        awake.Do(game =>
        {
            Play(game);
            game.Upload();
        });
        asleep.Do(game => game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is { IsAnimating: false }));
        awake.Do(game =>
        {
            game.Frames(20);
            Assert.Equal((ProfileStage.Here, true), (ProfileState.Current.Stage, App.Instance.Get<ChatService>()!.IsConnected));
        });
    }

    /// <summary>
    /// The player signed in to another account of the same person at a friend's server. At home there is the profile from before.
    /// </summary>
    [Theory]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    [InlineData(1, Before + Evening, 3)]
    [InlineData(0, 3, Before + Evening)]
    public void Of_two_profiles_the_player_chooses_his(int choice, int chosen, int kept)
    {
        var home = new TestServer();
        Wait.For(home.InitializeAsync);
        using (var game = Start(Laptop, home))
        {
            game.User.isBattleTutorialFinished = true;
            game.Data.AddCurrency(MoneyType.SoftCurrency, 3);
            game.Upload();
        }

        ShareAccount();
        PlayEvening(Laptop);
        for (var start = 0; start < 2; start++)
        {
            using var game = Start(Laptop, home);
            Assert.Equal((Before + Evening, false), (game.Data.SoftCurrency, Backend(game).MayUpload));
            // The login ends before the player can be asked.
            if (start == 1)
                Wait.For(() => home.Restart());
            game.EnterLobby(home);
            game.Until(() => Views.GetOpenedDialogByName(ViewName.ChooseAccountDialog) is { IsAnimating: false });
            var profiles = ((AccountDialog)Views.GetOpenedDialogByName(ViewName.ChooseAccountDialog)!).Owner.GetAllInChildren<AccountPanelItem>();
            Assert.Equal([$"{Before + Evening}", "3"], profiles.Select(profile => profile.softCurrencyField!.Text));
            // At the first start the program is stopped before the player has chosen.
            if (start == 0)
                continue;

            profiles[1 - choice].OnItemClick();
            ((AccountDialog)Views.GetOpenedDialogByName(ViewName.ChooseAccountDialog)!).OnPositiveClick();
            game.Until(() => game.KeptFile is not null);
            Assert.Equal(kept, MoneyIn(game.KeptFile!));
            // The whole game starts over with the other profile, and tells the player about it on the way.
            if (choice == 0)
            {
                game.Until(() => game.World.Find<LoadingBar>() is { alertWindow.IsActiveInHierarchy: true });
                var bar = game.World.Find<LoadingBar>()!;
                Assert.Contains("kept", bar.alertInfo!.Text);
                bar.alertButtonOK!.Click();
            }

            game.Until(() => SceneIds.IsInLobby && game.Backend.IsOnline);
            game.Upload();
        }

        for (var start = 0; start < 2; start++)
        {
            using var game = Start(Laptop, home);
            Assert.Equal((chosen, true), (game.Data.SoftCurrency, Backend(game).MayUpload));
        }

        Wait.For(home.DisposeAsync);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_upload_whose_answer_was_lost_is_no_other_device(bool hasMore)
    {
        using var open = LeaveOpen();
        open.Do(game =>
        {
            game.Upload();
            var before = Backend(game).UploadedName;
            game.Data.AddCurrency(MoneyType.SoftCurrency, 5);
            game.Upload();
            Backend(game).UploadedName = before;
            if (hasMore)
                game.Data.AddCurrency(MoneyType.SoftCurrency, 5);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 5);
            game.Until(() => !Backend(game).MayUpload);
            game.Until(() => Backend(game).MayUpload);
            game.Upload();
            Assert.Null(Views.GetOpenedDialogByName(ViewName.AlertDialog));
        });
        Assert.Equal((hasMore ? 15 : 10, false), MoneyOn(Desktop));
    }

    [Theory]
    [InlineData("before")]
    [InlineData("during")]
    [InlineData("after")]
    public void A_program_killed_around_its_upload_loses_nothing(string moment)
    {
        ShareAccount();
        var left = NewFolder();
        using (var game = Start(Desktop))
        {
            Play(game);
            if (moment == "after")
                game.Upload();
            Copy(Desktop, left);
            // The server has got the upload, but its answer never arrives.
            if (moment == "during")
                game.Upload();
            ProfileState.Current.Doubt();
        }

        Copy(left, Desktop);
        for (var start = 0; start < 2; start++)
        {
            Assert.Equal((Before + Evening, false), MoneyOn(Desktop));
            Assert.Equal((Before + Evening, false), MoneyOn(Laptop));
        }

        Assert.False(Directory.Exists(Path.Combine(Desktop, "kept")) || Directory.Exists(Path.Combine(Laptop, "kept")));
    }

    [Fact]
    public void Signing_out_on_one_device_takes_nothing_from_the_other()
    {
        ShareAccount();
        SignOut(Laptop);
        PlayEvening(Desktop);
        Assert.Equal((Before + Evening, false), MoneyOn(Laptop));
        PlayEvening(Laptop);
        Assert.Equal((Before + 2 * Evening, false), MoneyOn(Desktop));
    }

    [Fact]
    public void A_server_with_a_new_certificate_is_the_same_server()
    {
        ShareAccount();
        SignOut(Laptop);
        PlayEvening(Laptop);
        var alone = NewFolder();
        Assert.Equal((0, false), MoneyOn(alone));
        Wait.For(() => Server.Restart(() => File.Delete(Path.Combine(Server.Folder, "certificate.pfx"))));
        Assert.Equal((Before + Evening, false), MoneyOn(Desktop));
        GiveFromOperator(Desktop);
        Assert.Equal((Before + Evening + 100, false), MoneyOn(Desktop));
        GiveFromOperator(alone);
        Assert.Equal((100, false), MoneyOn(alone));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    public void A_profile_of_an_older_program_goes_on_without_a_word(int sinceUpload)
    {
        using (var game = Start(Desktop))
        {
            game.Data.AddCurrency(MoneyType.SoftCurrency, Before);
            game.Upload();
            ProfileState.Current.StartOver();
            (game.User.deviceChanges, game.User.patches, game.User.revision) = (null, null, DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
            SetOwnData(game, UserDBManager.PROFILE_KEY, ProfileCopy.Write(UserDBManager.SaveToBytes(), Game.Core.App.Device!.Key));
            game.User.revision += sinceUpload;
            game.Data.AddCurrency(MoneyType.SoftCurrency, sinceUpload);
        }

        Assert.Equal((Before + sinceUpload, false), MoneyOn(Desktop));
        Assert.False(Directory.Exists(Path.Combine(Desktop, "kept")));
    }

    [Fact]
    public void A_clock_that_is_ahead_wins_nothing()
    {
        ShareAccount();
        using (var game = Start(Desktop))
        {
            game.User.revision = DateTimeOffset.UtcNow.AddHours(5).ToUnixTimeMilliseconds();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 1);
            Copy(game.Kill(), Desktop);
        }

        PlayEvening(Laptop);
        Assert.Equal((Before + Evening, false), MoneyOn(Desktop));
        Assert.Equal((Before + Evening, false), MoneyOn(Laptop));
    }

    [Fact]
    public void A_server_from_yesterdays_backup_gives_nothing_twice_and_takes_nothing_back()
    {
        ShareAccount();
        GiveFromOperator(Desktop);
        var backup = NewFolder();
        Wait.For(() => Server.Restart(() => Copy(Server.Folder, backup)));
        Assert.Equal((Before + 100, false), MoneyOn(Desktop));
        PlayEvening(Desktop);

        Wait.For(() => Server.Restart(() => Copy(backup, Server.Folder)));
        Assert.Equal((Before + Evening + 100, false), MoneyOn(Desktop));
        Assert.Equal((Before + Evening + 100, false), MoneyOn(Laptop));

        // When the operator gives the same thing again, it counts once more.
        GiveFromOperator(Laptop);
        Assert.Equal((Before + Evening + 200, false), MoneyOn(Laptop));
        Assert.Equal((Before + Evening + 200, false), MoneyOn(Desktop));
    }

    [Fact]
    public void A_deleted_profile_is_gone_on_every_device()
    {
        ShareAccount();
        using (var game = Start(Desktop))
        {
            Assert.NotNull(game.Ask<Done?>(game.Backend.DeleteUserData));
            // The program was stopped before the device itself had forgotten the old account.
            Copy(game.Kill(), Desktop);
        }

        Assert.Equal((0, false), MoneyOn(Laptop));
        Assert.Equal((0, false), MoneyOn(Desktop));
    }

    [Fact]
    public void Who_has_played_elsewhere_is_asked_about_that_before_he_deletes_his_profile()
    {
        ShareAccount();
        using var open = LeaveOpen();
        PlayEvening(Laptop);
        open.Do(game =>
        {
            game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is { IsAnimating: false });
            ((AlertDialog)Views.GetOpenedDialogByName(ViewName.AlertDialog)!).OnNegativeClick();
            game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is null);
            ((SettingsScreen)Views.CreateDialog(ViewName.SettingsScreen)).OnDeleteProfile();
            game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is { IsAnimating: false });
            ((AlertDialog)Views.GetOpenedDialogByName(ViewName.AlertDialog)!).OnPositiveClick();
            game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is null);
            GoOnHere(game);
            game.Until(() => Game.Core.App.IsReloaded);
        });
        Assert.Equal((Before + Evening, false), MoneyOn(Laptop));
    }

    [Fact]
    public void A_login_under_way_forgets_nobody_who_goes_on_elsewhere()
    {
        using var open = LeaveOpen();
        open.Do(game =>
        {
            ProfileState.Current.Doubt();
            game.Until(() => game.Backend.PhotonAuthToken is null);
            ProfileState.Current.Leave();
            GoOnHere(game);
            game.Until(() => game.Backend.IsOnline);
        });
    }

    [Fact]
    public void A_device_whose_move_to_another_account_fails_returns_to_its_own()
    {
        using var open = LeaveOpen();
        open.Do(game =>
        {
            var (own, client) = (game.Backend.PlayFabId, Backend(game).Client);
            ProfileState.Current.Move();
            var identity = game.Ask<BackendResult<IdentityAnswer>>(done => client.SignIn("google", "berta", "secret", done)).Value!;
            Assert.NotEqual(own, game.Ask<BackendResult<LoginAnswer>>(done => client.LoginWithIdentity("google", identity.Code, create: true, done)).Value!.PlayerId);
            ProfileState.Current.StayPut();
            game.Until(() => game.Backend.IsOnline);
            Assert.Equal((own, own), (game.Backend.PlayFabId, client.PlayerId));
        });
    }

    [Fact]
    public void Who_comes_back_to_a_program_whose_profile_he_has_deleted_elsewhere_begins_anew_in_it()
    {
        ShareAccount();
        using var open = LeaveOpen();
        using (var game = Start(Laptop))
        {
            Assert.NotNull(game.Ask<Done?>(game.Backend.DeleteUserData));
            UserDBManager.StartNewProfile();
        }

        open.Do(game =>
        {
            GoOnHere(game);
            game.Until(() => game.World.ActiveScene.Name == SceneIds.BattleTutorial);
            Assert.Equal((1500, null), (game.Data.SoftCurrency, game.KeptFile));
        });
    }
}
