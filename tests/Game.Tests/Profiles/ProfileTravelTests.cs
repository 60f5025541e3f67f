/*
 * Takes a profile through logins, uploads, closed and killed games, lost folders and a second
 * server, and checks what the next login finds. A test usually starts a game with Play on a
 * folder, changes the profile, ends the game, and starts another on the same, an emptied or a
 * copied folder. LogIn answers true for a new player, so false means that a profile was found.
 * Lose empties the folder, after which the server is the one source left. Tests with a second
 * server start and stop it themselves.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>A player's profile between his devices and real servers.</summary>
public sealed class ProfileTravelTests : ServedTests
{
    [Fact]
    public void What_was_earned_comes_back_on_a_device_that_lost_it()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            Assert.True(game.LogIn());
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
            game.Data.PlayerName = "D'Arc";
            // The component pays 60 while the game is quitting. That has to reach the server
            // during Dispose, because the folder is emptied right afterwards; hence 500 + 60 = 560
            // below.
            game.World.Keep(new SceneObject("Result").Add<PaidWhenLeaving>().Owner);
        }

        Lose(folder);
        using var next = Play(folder);
        Assert.False(next.LogIn());
        Assert.Equal((560, "D'Arc"), (next.Data.SoftCurrency, next.Data.PlayerName));
    }

    /// <summary>A player who has fought needs no training, and after a whole match no walk through the lobby either.</summary>
    [Theory]
    [InlineData(false, 0, "", false, false)]
    [InlineData(true, 0, "", true, false)]
    [InlineData(false, 1, "", true, true)]
    [InlineData(false, 0, """{"maps":[{"mapID":1,"playCount":1}]}""", true, false)]
    public void A_newcomer_who_was_stopped_in_his_first_lessons_begins_them_anew(bool wasTrained, int matches, string zombieLevels, bool isTrained, bool knowsHisWay)
    {
        // The first game stores a half-finished beginning and the second login decides what is
        // still to be learned. Earlier training or a zombie level gives the battle training alone,
        // one match gives the lobby's as well, and with none of them both begin anew.
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            (game.User.isBattleTutorialFinished, game.User.totalGamePlayCount, game.User.mapsPlayed) = (wasTrained, matches, zombieLevels);
            game.User.Save();
            game.Upload();
        }

        using var next = Play(folder);
        next.LogIn();
        Assert.Equal((isTrained, knowsHisWay), (next.User.isBattleTutorialFinished, next.User.isMetaTutorialFinished));
    }

    /// <summary>
    /// The server has 500 and the folder 750 when the game is killed, so the login has to prefer
    /// the folder's newer copy to the server's.
    /// </summary>
    [Fact]
    public void What_was_earned_after_the_last_upload_is_kept()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
            game.Upload();
            // Must follow the upload: from here on saves wait for the end of the match, which
            // keeps the 250 from the server.
            game.EnterMatch();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 250);
            // Kill copies the files before Dispose runs, so nothing that closing the game still
            // writes can reach the copy that the next game uses.
            folder = game.Kill();
        }

        using (var next = Play(folder))
        {
            Assert.False(next.LogIn());
            Assert.Equal(750, next.Data.SoftCurrency);
            next.Upload();
        }

        // A server that doesn't know the player gets the profile, and the first server isn't forgotten.
        var second = new TestServer();
        Wait.For(second.InitializeAsync);
        using (var guest = new PlayerGame(folder, second.Server.BackendAddress))
        {
            // The second server has never seen the player, yet false is right: the profile comes
            // from the folder and he isn't new.
            Assert.False(guest.LogIn());
            guest.Data.AddCurrency(MoneyType.SoftCurrency, 50);
        }

        Lose(folder);
        using (var guest = new PlayerGame(folder, second.Server.BackendAddress))
        {
            guest.LogIn();
            // 750 + 50, and from the second server alone, as the folder was emptied.
            Assert.Equal(800, guest.Data.SoftCurrency);
        }

        // The first server last heard of 750. The folder now holds the copy fetched from the
        // second server, and its 800 must count here too.
        using (var home = Play(folder))
        {
            home.LogIn();
            Assert.Equal(800, home.Data.SoftCurrency);
        }

        Wait.For(second.DisposeAsync);
    }

    /// <summary>
    /// The picture and the friend are set while the player is on his first server. The friend's id
    /// comes from the second server, where he had to log in beforehand to be known.
    /// </summary>
    [Fact]
    public void Another_server_learns_his_picture_and_his_friends()
    {
        var (folder, friends) = (NewFolder(), NewFolder());
        var second = new TestServer();
        Wait.For(second.InitializeAsync);
        string friend;
        using (var other = new PlayerGame(friends, second.Server.BackendAddress))
        {
            other.LogIn();
            friend = other.Backend.PlayFabId!;
        }

        using (var home = Play(folder))
        {
            home.LogIn();
            home.Data.PlayerAvatarID = 5;
            home.Friends.AddFriend(friend, FriendStatus.Confirmed, "Bob", 2, autoSave: true);
        }

        using (var guest = new PlayerGame(folder, second.Server.BackendAddress))
        {
            guest.LogIn();
            // The friend may arrive some time after the login, so the list is asked for again
            // until it holds exactly one friend with this id. A failed request gives null, which
            // doesn't match the pattern.
            guest.Until(() => guest.Ask<IReadOnlyList<FriendInfo>?>(guest.Backend.GetFriendsList) is [{ } known] && known.PlayerId == friend);
            Assert.Equal(5, guest.Ask<int>(done => guest.Backend.GetUserPublicData(guest.Backend.PlayFabId!, (_, avatar, _, _) => done(avatar))));
        }

        Wait.For(second.DisposeAsync);
    }

    /// <summary>
    /// The true profile has 500. Two altered profiles and an admin patch are put on the second
    /// server, and the login must take over neither the profile's 1 nor the patch's 7.
    /// </summary>
    [Fact]
    [Provokes("not this player's work")]
    public void Who_runs_a_server_changes_no_profile_that_began_elsewhere()
    {
        var folder = NewFolder();
        var second = new TestServer();
        Wait.For(second.InitializeAsync);
        using (var home = Play(folder))
        {
            home.LogIn();
            home.Data.AddCurrency(MoneyType.SoftCurrency, 500);
        }

        string copy;
        using (var guest = new PlayerGame(folder, second.Server.BackendAddress))
        {
            guest.LogIn();
            guest.Upload();
            copy = guest.Kill();
        }

        string forged;
        // Plays the copied folder offline and brings the money down to 500 - 499 = 1. The revision
        // is raised so that the altered copy looks newer than the true one, and it is written with
        // a fresh key instead of the player's.
        using (var liar = new PlayerGame(copy))
        {
            liar.Data.AddCurrency(MoneyType.SoftCurrency, -499);
            UserDBManager.RaiseRevision(null);
            forged = ProfileCopy.Write(UserDBManager.SaveToBytes(), DeviceKey.Make());
        }

        var patch = new UpdateUserData { softCurrency = new IntValue { value = 7, enabled = true } }.ToBase64();
        // The first text is whole; the second is cut at its first dot and comes without what
        // followed.
        foreach (var lie in new[] { forged, forged.Split('.')[0] })
        {
            using var guest = new PlayerGame(folder, second.Server.BackendAddress);
            // This login reads no user data yet, so both texts are in place before LogIn below
            // fetches them.
            guest.Ask<LoginAnswer?>(guest.Backend.LoginPlayFab);
            SetOwnData(guest, UserDBManager.PROFILE_KEY, lie);
            SetOwnData(guest, UserDBManager.FROM_ADMIN_KEY, patch);
            Assert.False(guest.LogIn());
            Assert.Equal(500, guest.Data.SoftCurrency);
        }

        Wait.For(second.DisposeAsync);
    }

    [Fact]
    public void A_deleted_profile_does_not_come_back()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
            game.Upload();
            UserDBManager.StartNewProfile();
        }

        // The tuple is evaluated from left to right, so the money is read after the login. True
        // means that the player starts as a new one, although the server had been sent 500.
        using (var next = Play(folder))
            Assert.Equal((true, 0, false), (next.LogIn(), next.Data.SoftCurrency, UserDBManager.WasDamaged));

        Lose(folder);
        using var last = Play(folder);
        // False this time: the login before had already finished the new profile's beginning, and
        // that empty profile came back from the server instead of the deleted one.
        Assert.Equal((false, 0), (last.LogIn(), last.Data.SoftCurrency));
    }

    /// <summary>
    /// Uploaded keeps the bytes of the last upload, and a new upload puts another array there.
    /// Comparing the references therefore shows whether something was sent, even if the content
    /// were equal.
    /// </summary>
    [Fact]
    public void A_profile_that_the_backend_has_is_not_sent_again()
    {
        using var game = Play(NewFolder());
        game.LogIn();
        game.Upload();
        var sent = game.World.Module<PlayerBackend>().Uploaded;

        // Asks for a save without any change. The flag has to fall again without an upload.
        UserDBManager.NeedSaveToServer = true;
        game.Until(() => !UserDBManager.NeedSaveToServer);
        game.Frames(10);
        // Requests take turns, so the answer to an upload would have come before this one.
        game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData);
        Assert.Same(sent, game.World.Module<PlayerBackend>().Uploaded);

        game.Data.AddCurrency(MoneyType.KeysCurrency, 1);
        game.Upload();
        Assert.NotSame(sent, game.World.Module<PlayerBackend>().Uploaded);
    }

    /// <summary>
    /// The login is done by hand so that the server can be stopped between it and the reading of
    /// the data. After a failed read the game doesn't know what the server has, so MayUpload must
    /// be false.
    /// </summary>
    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void A_failed_read_answers_with_null_and_uploads_nothing()
    {
        using var game = Play(NewFolder());
        ProfileState.Current.StartOver();
        game.Ask<LoginAnswer?>(game.Backend.LoginPlayFab);
        Wait.For(() => Server.Server.DisposeAsync().AsTask());

        Assert.Null(game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData));
        Assert.Null(game.Ask<LoginAnswer?>(game.Backend.LoginPlayFab));
        Assert.False(game.World.Module<PlayerBackend>().MayUpload);
        // The server comes from the base class, so it is started again once the test is done with
        // it.
        Wait.For(Server.InitializeAsync);
    }

    [Fact]
    [Provokes("valid JSON token")]
    [Provokes("PlayerProfileZRDamaged")]
    public void A_damaged_copy_leaves_the_profile_as_it_is_and_is_kept_aside()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
            game.Upload();
            SetOwnData(game, UserDBManager.PROFILE_KEY, "H4sIAAAA");
            folder = game.Kill();
        }

        using var next = Play(folder);
        next.Ask<LoginAnswer?>(next.Backend.LoginPlayFab);
        // Put there again after the login and just before LogIn reads it, so it doesn't matter
        // what the first game sent while closing.
        SetOwnData(next, UserDBManager.PROFILE_KEY, "H4sIAAAA");
        Assert.False(next.LogIn());
        Assert.Equal(500, next.Data.SoftCurrency);
        Assert.Contains(next.Lines, line => line.Contains("is damaged"));
        // The damaged text is asked for under its own key, straight from the client, to show that
        // it was set aside unchanged.
        var kept = next.Ask<BackendResult<IReadOnlyDictionary<string, UserDataValue>>>(done =>
            next.World.Module<PlayerBackend>().Client.GetUserData(next.Backend.PlayFabId!, ["PlayerProfileZRDamaged"], done));
        Assert.Equal("H4sIAAAA", kept.Value!["PlayerProfileZRDamaged"].Value);
    }

    [Fact]
    [Provokes("valid JSON token")]
    [Provokes("PlayerProfileZRDamaged")]
    public void A_device_that_lost_everything_gets_the_last_good_copy_when_the_newest_is_damaged()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
        }

        using (var game = Play(folder))
        {
            game.LogIn();
            SetOwnData(game, UserDBManager.PROFILE_KEY, "H4sIAAAA");
            folder = game.Kill();
        }

        // The folder is emptied in both rounds, so the 500 can come from the server alone. The
        // first round reports the damage and repairs the server's copy, and the second finds it
        // whole.
        for (var i = 0; i < 2; i++)
        {
            Lose(folder);
            using var next = Play(folder);
            Assert.False(next.LogIn());
            // Mended at once: the second time there is nothing to tell.
            Assert.Equal((500, i == 0), (next.Data.SoftCurrency, UserDBManager.WasDamaged));
        }
    }

    private sealed class PaidWhenLeaving : Component
    {
        protected override void OnAppQuit() => App.Instance.Get<IPlayerDataService>()!.AddCurrency(MoneyType.SoftCurrency, 60);
    }
}
