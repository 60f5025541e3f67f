/*
 * Plays one shared account from two data folders, Laptop and Desktop, lets the copies of its
 * profile go apart and checks whose progress is left when they meet again. Each test begins with
 * ShareAccount, and the folders and the server then carry the result from one game to the next. A
 * game that has to stay open meanwhile gets its steps through Do. The outcome is read in three
 * places: the money, as Before plus what an Evening earns, the KeptFile with the progress that
 * lost, and ProfileNews with what the player is told.
 */
using Sixfold.Game.Boot;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;
using static Sixfold.Game.Tests.Match.LobbyOf;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>Copies of one profile that went apart: which counts, what is kept, and what the player is told.</summary>
[Collection(nameof(Alone))]
public sealed class ProfileCopyTests : TwoDeviceTests
{
    /// <summary>
    /// The laptop's evening wins in all four rows, so the money ends at Before + Evening even where
    /// a coin was added. The rows differ in the loss: a zombie level, a purchase or a match leaves
    /// a kept file and a message, while a single coin goes without either.
    /// </summary>
    [Theory]
    [InlineData("zombies", "ids_lost_matches")]
    [InlineData("a purchase", "ids_lost_purchases")]
    [InlineData("a match that was over before he noticed", "ids_lost_matches")]
    [InlineData("a coin", null)]
    public void What_the_player_wins_or_pays_in_a_program_that_he_left_behind_is_kept_and_told(string what, string? told)
    {
        ShareAccount();
        using (var idle = LeaveOpen())
        {
            PlayEvening(Laptop);
            idle.Do(game =>
            {
                if (what.StartsWith("a match", StringComparison.Ordinal))
                {
                    // Saves have to be held back before the match is counted. The state then turns
                    // undecided with the match already in the profile, whereas the other rows make
                    // their progress after that moment.
                    game.EnterMatch();
                    game.Data.AddGamePlayCount(1, autoSave: true);
                }

                game.Until(() => ProfileState.Current.IsUndecided);
                // Ends what EnterMatch began: with the lobby as the active scene saves no longer
                // wait, so this has to come before the Flush.
                WriteableDBRecord.ActiveSceneName = static () => SceneIds.Lobby;
                UserDBManager.Flush();
                if (what == "zombies")
                    WinZombieLevel(game);
                else if (what == "a purchase")
                    Buy(game);
                else if (what == "a coin")
                    game.Data.AddCurrency(MoneyType.SoftCurrency, 1);
                GoOnHere(game);
                game.Until(() => Game.Core.App.IsReloaded);
                Assert.Equal(told is not null, game.KeptFile is not null);
            });
        }

        // It is told at every start until the player has read it.
        for (var start = 0; start < 3; start++)
        {
            using var game = Start(Desktop);
            Assert.Equal(Before + Evening, game.Data.SoftCurrency);
            var news = ProfileNews.Describe(LocaleService.Current!);
            // Describing the news doesn't mark it as read, so it shows at starts 0 and 1. MarkRead
            // runs at start 1, and start 2 finds none.
            Assert.Equal(told is not null && start < 2, news is not null);
            if (news is null)
                continue;
            Assert.Contains(LocaleService.Current!.Format(told!, 1), news);
            if (start == 1)
                ProfileNews.MarkRead();
        }
    }

    /// <summary>
    /// The question comes three times: at first, after a search was started, and after a return to
    /// the lobby. The first two are turned down in different ways, and the third is accepted and
    /// reloads the game.
    /// </summary>
    [Fact]
    public void Whoever_only_looks_round_is_left_in_peace_until_he_searches_or_comes_back_to_the_lobby()
    {
        ShareAccount();
        using var idle = LeaveOpen();
        PlayEvening(Laptop);
        idle.Do(game =>
        {
            foreach (var isBeside in new[] { false, true })
            {
                var question = Question(game);
                question.OnEnter();
                game.Frames(5);
                // Neither the enter key's handler nor a few frames may settle the matter; the
                // player still has to click.
                Assert.True(ProfileState.Current.IsUndecided);
                if (isBeside)
                    question.OnShroudClicked();
                else
                    question.OnNegativeClick();
                game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is null);
                // A question that was turned down must not come back by itself, so the world runs
                // on for a while before the check.
                Wait.For(1.5, () => game.World.Step(0.02f));
                Assert.Null(Views.GetOpenedDialogByName(ViewName.AlertDialog));
                // Starting a search brings the question up again, which the second round waits for
                // at its top. The second round starts none, so that the way back to the lobby is
                // what asks the third time.
                if (!isBeside)
                    Launcher.StartSearchDeathMatch();
            }

            Launcher.CancelSearching();
            game.World.LoadScene("LevelLoader");
            game.Until(() => !SceneIds.IsInLobby);
            Wait.For(0.7, () => game.World.Step(0.02f));
            game.World.LoadScene(SceneIds.Lobby);
            Question(game).OnPositiveClick();
            game.Until(() => Game.Core.App.IsReloaded);
        });
    }

    /// <summary>
    /// Both devices sign in as the same user on a second server. The desktop links its shorter copy
    /// there first, then the laptop arrives with the longer one and has to win without any news for
    /// the player.
    /// </summary>
    [Fact]
    public void Signing_in_where_the_same_profile_lies_leaves_the_longer_evening()
    {
        ShareAccount();
        var friends = new TestServer();
        Wait.For(friends.InitializeAsync);
        using (var game = Start(Desktop, friends))
        {
            SignInAs("anna");
            Assert.NotNull(game.Ask<Done?>(done => game.World.StartRoutine(game.Backend.LinkGoogleAccount(done))));
            game.Upload();
        }

        PlayEvening(Laptop);
        using (var game = Start(Laptop, friends))
        {
            SignInAs("anna");
            // A true isMoved says that the account already had a profile there, so the game has to
            // be reloaded for the two copies to be compared.
            Assert.True(game.Ask<bool>(done => game.Backend.LinkToGoogleAccount((isMoved, _) => done(isMoved), "")));
            game.Data.ReloadGame();
            game.Until(() => game.World.Find<LoadingBar>() is not null && UserDBManager.IsSettled);
            Assert.Equal((Before + Evening, null), (game.Data.SoftCurrency, ProfileNews.Describe(LocaleService.Current!)));
        }

        // Both folders are started once more, because the desktop has yet to learn of the laptop's
        // evening from the server.
        foreach (var folder in new[] { Laptop, Desktop })
        {
            using var game = Start(folder, friends);
            Assert.Equal((Before + Evening, null), (game.Data.SoftCurrency, ProfileNews.Describe(LocaleService.Current!)));
        }

        Wait.For(friends.DisposeAsync);
    }

    /// <summary>
    /// The desktop is signed out while the laptop plays on. Until it signs in again it goes on with
    /// its own copy, and afterwards the longer evening replaces that copy.
    /// </summary>
    [Fact]
    public void Another_devices_copy_stays_until_the_player_signs_in()
    {
        ShareAccount();
        using (var game = Start(Desktop))
        {
            Assert.NotNull(game.Ask<Done?>(done => game.World.StartRoutine(game.Backend.UnlinkGoogleAccount(done))));
            // Earlier programs forgot with the sign-out that there had been one.
            ProfileTrust.IsLinkedHere = false;
        }

        PlayEvening(Laptop);
        for (var start = 0; start < 3; start++)
        {
            using var game = Start(Desktop);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 1);
            // One coin is added at each start and has to survive to the next: Before + 1, Before +
            // 2, Before + 3. The laptop's evening stays out although the game is online.
            Assert.Equal((Before + start + 1, false, true), (game.Data.SoftCurrency, UserDBManager.WasDamaged, game.Backend.IsOnline));
            // The player is told at the first start that he plays as a guest; MarkRead below keeps
            // the later starts quiet.
            Assert.Equal(start == 0 ? LocaleService.Current!.GetString("ids_profile_guest") : null, ProfileNews.Describe(LocaleService.Current!));
            ProfileNews.MarkRead();
        }

        Assert.Equal((Before + Evening, false), MoneyOn(Laptop));
        using (var game = Start(Desktop))
        {
            SignInAs("anna");
            game.EnterLobby(Server);
            Assert.NotNull(game.Ask<Done?>(done => game.World.StartRoutine(game.Backend.LinkGoogleAccount(done))));
            game.Until(() => Game.Core.App.IsReloaded);
        }

        // The three coins of the guest are gone here, as the laptop's copy won as a whole and
        // nothing was added up.
        Assert.Equal((Before + Evening, false), MoneyOn(Desktop));
    }

    /// <summary>
    /// Both folders begin with the same files, so the game must notice by itself that two devices
    /// now write to one profile. The copy plays one match offline, and the other folder plays a
    /// whole evening and uploads it.
    /// </summary>
    [Fact]
    public void A_copied_data_folder_makes_two_devices()
    {
        ShareAccount();
        Copy(Desktop, Laptop);
        using (var game = Start(Desktop))
        {
            game.Upload();
            // The copy is played meanwhile without a server.
            using var other = new GameThread<PlayerGame>(() => new PlayerGame(Laptop));
            other.Do(copy => Play(copy, matches: 1));
            Play(game);
            game.Upload();
        }

        using (var game = Start(Laptop))
        {
            Assert.Equal(Before + Evening, game.Data.SoftCurrency);
            // One match earns a fifth of an evening, so the kept file holds just what the copy had
            // played alone.
            Assert.Equal(Before + Evening / 5, MoneyIn(game.KeptFile!));
        }

        Assert.Equal((Before + Evening, false), MoneyOn(Desktop));
    }

    /// <summary>
    /// Waits for an alert that is open and has finished its animation; the pattern also fails on
    /// null, so the cast below finds a dialog.
    /// </summary>
    private static AlertDialog Question(PlayerGame game)
    {
        game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is { IsAnimating: false });
        return (AlertDialog)Views.GetOpenedDialogByName(ViewName.AlertDialog)!;
    }
}
