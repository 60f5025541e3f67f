/*
 * Follows what a finished match pays: the reward packs themselves, the result screens that hand
 * them out, and what is left in the save if the game is killed midway. The tests mostly dispatch
 * ShowView with a made-up result, turn pages by calling the buttons' methods, and compare the
 * user's data before and after. For a kill, Kill returns the folder of the save and a second
 * PlayerGame is started from it, so the asserts see what was stored, not what was in memory. Other
 * tests cover the order of dialogs, music and the names of points.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Hud;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Hud;

public sealed class RewardTests
{
    /// <summary>After the plain reward, a better choice pays only the difference.</summary>
    [Theory]
    [InlineData(false, "")]
    [InlineData(false, "Plain")]
    [InlineData(false, "Double League")]
    [InlineData(false, "Vip")]
    [InlineData(true, "Vip")]
    public void A_win_pays_what_the_player_chooses_and_never_less_than_it_paid_at_once(bool isVip, string choice)
    {
        using var game = new PlayerGame();
        // A league with a bonus is needed, or the League packs would add nothing and the cases
        // could not be told apart.
        var league = LeaguesSettings.Instance.GetLeagues.First(static league => league.GetLigueBonus.Length > 0);
        (game.User.playerLigue, game.User.vipStatus) = (league.LigueScore, isVip);
        var reward = new MatchReward(game.Data, GameSettings.Instance);
        // The words of a choice are keys into this table, so "Double League" means the packs of
        // both together.
        var ways = new Dictionary<string, IEnumerable<RewardPack>> { ["Plain"] = reward.Plain, ["League"] = reward.League, ["Double"] = reward.Double, ["Vip"] = reward.Vip };
        var atOnce = Sum(isVip ? "Vip" : "Plain League");
        Assert.True(Sum("League") > 0);

        reward.TakePlain();
        // The second call must change nothing: the sum checked next is that of a single payment.
        reward.TakePlain();
        Assert.Equal((atOnce, reward.DroppedCaseId > 0), (game.Data.SoftCurrency, true));
        if (choice.Length == 0)
            return;
        Assert.True(reward.TryTake(choice.Split(' ').SelectMany(way => ways[way])));
        // A choice can be made once. Even the VIP packs are refused after it.
        Assert.False(reward.TryTake(reward.Vip));
        // What was paid at once is counted towards the choice. If plain is 100 and league 20, 120
        // is paid at once; choosing Plain alone leaves 120, and a VIP reward of 200 adds 80.
        Assert.Equal(Math.Max(atOnce, Sum(choice)), game.Data.SoftCurrency);

        // Counts soft currency alone, since that is the balance the test compares.
        int Sum(string chosen) => chosen.Split(' ').SelectMany(way => ways[way]).Where(static pack => pack.resource == MoneyType.SoftCurrency).Sum(static pack => pack.count);
    }

    [Fact]
    public void Who_is_VIP_wins_no_less_of_anything_than_others()
    {
        using var game = new PlayerGame();
        foreach (var league in LeaguesSettings.Instance.GetLeagues)
        {
            game.User.playerLigue = league.LigueScore;
            var reward = new MatchReward(game.Data, GameSettings.Instance);
            var vip = reward.Vip.ToDictionary(static pack => pack.resource, static pack => pack.count);
            // Plain and league packs are added up per resource before they are compared. A
            // resource that VIP lacks altogether also fails the test, because the lookup in the
            // dictionary throws.
            Assert.All(reward.Plain.Concat(reward.League).GroupBy(static pack => pack.resource), money => Assert.InRange(money.Sum(static pack => pack.count), 1, vip[money.Key]));
        }
    }

    /// <summary>0 is the frame in which the result opens.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(60, 0)]
    [InlineData(60, 1)]
    [InlineData(60, 3)]
    public void Killed_after_a_win_the_player_has_its_result_and_its_pay(int frames, int clicks)
    {
        using var home = new TestFolder();
        using var game = new PlayerGame(home.Root);
        game.World.LayViews();
        game.EnterMatch();
        // One point short of rank 2, so that the points of this match are enough to raise the
        // rank.
        game.User.playerRating = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(2)!.raiting - 1;
        // A room is noted as if the match were still running; after the restart it has to be
        // empty, or the finished match would still count as open.
        UserDBManager.userDevice.Current.lastRoom = "the match";
        var own = new PlayerGameInfo { name = "Me", addLeagueOnWin = 8 };
        own.AddKill(1);
        var result = new TeamDeathMatchModeResult { TeamPoints = [1, 0], PlayersInfos = [own, new PlayerGameInfo { id = -1, name = "Foe", team = 1 }] };
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.GameInfoScreen, ViewCreationOptions.NoShroud, new OpenGameInfoScreenParams(GameInfoScreen.TypeOpen.FinalResult, result)));
        game.Frames(frames);
        for (var i = 0; i < clicks; i++)
        {
            game.World.Find<GameInfoScreen>()?.OnContinueButtonClick();
            game.Frames(60);
        }
        // The reward screen opens with the third click. The cases with fewer clicks are therefore
        // killed before the player was shown any reward.
        Assert.Equal(clicks == 3, game.World.Find<RewardScreen>() is not null);
        var folder = game.Kill();

        using var next = new PlayerGame(folder);
        var pay = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(next.Data.Rank)!.CurrencyRewards;
        // The win, its 8 league points and the cleared room must be saved from the moment the
        // result opens, even with no frame and no click after it.
        Assert.Equal((1, 8, ""), (next.Data.WinsCount, next.Data.LigueScore, UserDBManager.userDevice.Current.lastRoom));
        // The second page celebrates the new rank. If the player never got there, the lobby does.
        Assert.Equal((2, clicks == 0), (next.Data.Rank, next.User.is_new_rank));
        // The comparison is exact, so pay that is missing and pay that is given twice both fail.
        Assert.All(pay, money => Assert.Equal(money.currencyCount, UserDBManager.user.GetResourceCountByType(money.currencyType)));
        // Exactly one box, added up over all kinds, since which kind drops is not fixed here.
        Assert.Equal(1, DBManager.chestTable.Sum(static box => UserDBManager.userInventory.GetItemCount(box.idItem)));
    }

    [Fact]
    public void Who_hurries_on_from_a_defeat_sees_his_new_rank_first()
    {
        using var game = new PlayerGame();
        game.World.LayViews();
        // Again one point short of rank 2: a lost match brings points too, and they are enough for
        // the new rank.
        game.User.playerRating = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(2)!.raiting - 1;
        var own = new PlayerGameInfo { name = "Me" };
        own.AddKill(1);
        var result = new TeamDeathMatchModeResult { TeamPoints = [0, 1], PlayersInfos = [own, new PlayerGameInfo { id = -1, name = "Foe", team = 1 }] };
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.GameInfoScreen, ViewCreationOptions.NoShroud, new OpenGameInfoScreenParams(GameInfoScreen.TypeOpen.FinalResult, result)));
        var screen = game.World.Find<GameInfoScreen>()!;
        // The second click comes just 5 frames after the first, while the page may still be busy.
        // The 60 frames after it give the dialog time to open.
        foreach (var frames in (int[])[5, 60])
        {
            screen.OnContinueButtonClick();
            game.Frames(frames);
        }
        Assert.Equal((true, true), (game.World.Find<RankUpDialog>() is not null, screen.canvasGroup!.Interactable));
        // No further click is made here: the screen has to go on by itself, either by closing or
        // by no longer taking input.
        game.Until(() => !screen.Exists() || !screen.canvasGroup.Interactable);
    }

    [Fact]
    public void A_double_click_turns_one_page_of_the_result()
    {
        using var game = new PlayerGame();
        game.World.LayViews();
        game.World.Find("LoadingLogo")?.Destroy();
        // The time is set explicitly, so that the two clicks below, with a short wait between
        // them, count as a double click.
        game.World.Module<PointerModule>().DoubleClickSeconds = 0.25;
        var result = new TeamDeathMatchModeResult { TeamPoints = [0, 1], PlayersInfos = [new PlayerGameInfo { name = "Me" }, new PlayerGameInfo { id = -1, name = "Foe", team = 1 }] };
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.GameInfoScreen, ViewCreationOptions.NoShroud, new OpenGameInfoScreenParams(GameInfoScreen.TypeOpen.FinalResult, result)));
        game.Frames(60);
        var screen = game.World.Find<GameInfoScreen>()!;
        var next = screen.Owner.FindDeep("Continue")!;
        game.World.Module<InputModule>().Played.Click(next).Wait(3).Click(next);
        game.Frames(20);
        // The rating page is open and still takes input, so the second click was not used to leave
        // it.
        Assert.Equal((true, true), (screen.RatingPage!.IsActive, screen.canvasGroup!.Interactable));
    }

    [Theory]
    [InlineData(true, UIMusicType.WinMusic)]
    [InlineData(false, UIMusicType.LoseMusic)]
    public void A_zombie_level_ends_with_a_tune_and_the_lobbys_music(bool isWin, UIMusicType tune)
    {
        using var game = new PlayerGame();
        game.World.LayViews();
        var music = new List<UIMusicType>();
        // Listening has to begin before the screen is shown, because the list is checked right
        // after the dispatch, with no frame in between.
        App.Instance.Subscribe(NotificationType.StartUIMusic, (_, sent) => music.Add(((PlayMusicNotificationParams)sent!).MusicType));
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.ZombieRewardScreen, data: new ZombieResult(isWin, 12, 0).Write()));
        // The order matters: the tune of the outcome first, the lobby's music behind it.
        Assert.Equal([tune, UIMusicType.LobbyDefaultMusic], music);
    }

    [Theory]
    [Provokes("On Ads finished")]
    [InlineData(false, 1)]
    [InlineData(true, 2)]
    public void Killed_after_the_last_wave_the_player_has_its_level_and_its_pay(bool watchesVideo, int times)
    {
        const int map = (int)SceneIds.ZombieGameLevels.Zombie;
        using var home = new TestFolder();
        using var game = new PlayerGame(home.Root);
        game.World.LayViews();
        // The level is counted for the map named in the room's properties, so a room has to exist
        // before the screen opens. Offline mode provides one without a server; creating it has to
        // wait until the client is ready, and the screen until the room is there.
        Network.Client.OfflineMode = true;
        game.Until(static () => Network.Client.IsReadyToJoin);
        Network.Client.CreateRoom(new RoomOptions { Properties = new Dictionary<string, object?> { ["C0"] = map } });
        game.Until(static () => Network.Client.CurrentRoom is not null);
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.ZombieRewardScreen, data: new ZombieResult(true, 12, 0).Write()));
        // Read straight after the dispatch, so the pay must arrive with the opening of the screen,
        // not with a click.
        var pay = game.Data.SoftCurrency;
        Assert.True(pay > 0);
        if (watchesVideo)
        {
            game.World.Find<ZombieRewardScreen>()!.OnDoubleRewardsButtonClick();
            // 120 frames of 0.1 make 12 seconds, time for the video to end and the second pay to
            // be booked.
            game.Frames(120, 0.1f);
        }

        using var next = new PlayerGame(game.Kill());
        // The video doubles the money but not the level, which counts as played once in both
        // cases.
        Assert.Equal((1, pay * times), (next.World.Content.Load<GrindSettings>("Settings/GrindSettings")!.GetPlayedMapCount(map), next.Data.SoftCurrency));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    [InlineData(-1, false)]
    public void Only_after_a_win_is_he_asked_for_his_opinion(int lead, bool isAsked)
    {
        using var game = new PlayerGame();
        game.World.LayViews();
        game.User.isShowRateDialog = true;
        // Leads of 1, 0 and -1 give 2:1, 1:1 and 0:1. The flag was set beforehand, so a draw or a
        // defeat has to clear it.
        var result = new TeamDeathMatchModeResult { TeamPoints = [1 + lead, 1], PlayersInfos = [new PlayerGameInfo { name = "Me" }, new PlayerGameInfo { id = -1, name = "Foe", team = 1 }] };
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.GameInfoScreen, ViewCreationOptions.NoShroud, new OpenGameInfoScreenParams(GameInfoScreen.TypeOpen.FinalResult, result)));
        Assert.Equal(isAsked, game.User.isShowRateDialog);
    }

    [Fact]
    public void Whoever_is_to_give_his_opinion_has_his_pay_first()
    {
        using var game = new ViewWorld();
        // Init returns an enumerator, which does nothing until it is advanced; one MoveNext runs
        // it up to its first yield.
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var user = UserDBManager.user.Current;
        PublisherSettings.Instance.storePage = "https://store.example";
        (user.isShowRateDialog, user.totalWinsCount) = (true, GameSettings.Instance.OpenRateGameDialogAfterWin);
        game.Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.RewardScreen, data: new MatchReward(App.Instance.Get<IPlayerDataService>()!, GameSettings.Instance)));
        game.Frames(60);
        var screen = (RewardScreen)game.Dialogs.GetOpenedDialogByName(ViewName.RewardScreen)!;
        screen.Owner.GetInChildren<WINBonusRewardItem>()!.OnClickButton();
        game.Frames(60);
        // Choosing a bonus is not yet taking it, so the question must wait although the flag and
        // the number of wins already call for it.
        Assert.Null(game.Dialogs.GetOpenedDialogByName(ViewName.RateGameDialog));

        var before = user.softCurrency;
        screen.OnTakeRewardsButtonClick();
        game.Frames(60);
        // The money has to be there by the time the question is open, so that the player cannot
        // lose his pay by leaving for the store.
        Assert.True(user.softCurrency > before);
        var question = (RateGameDialog)game.Dialogs.GetOpenedDialogByName(ViewName.RateGameDialog)!;
        question.OnRateUsClick();
        game.Frames(60);
        // The message of thanks must still be there to read.
        Assert.True(screen.Exists());
        Assert.NotNull(game.Dialogs.GetOpenedDialogByName(ViewName.AlertDialog));
    }

    /// <summary>
    /// The outcome is 1 for a win, 0 for a draw and -1 for a defeat. Win and draw bring the same 30
    /// points and differ in their label alone.
    /// </summary>
    [Theory]
    [InlineData(1, "ids_victory_bonus")]
    [InlineData(0, "ids_result_draw")]
    [InlineData(-1, null)]
    public void A_draw_brings_the_points_of_a_win_by_its_own_name(int outcome, string? label)
    {
        using var game = new PlayerGame();
        var locale = App.Instance.Get<ILocaleService>()!;
        var rank = new PlayerRankRecord { victoryBonus = 30 };
        var points = MatchPoints.Of(new PlayerGameInfo(), rank, game.User, isBest: false, outcome, locale);
        // The player's info is empty and he is not the best, so the bonus is the whole list; a
        // defeat leaves it empty.
        Assert.Equal(label is null ? [] : [(locale.GetString(label), 30)], points.Select(static point => (point.name, point.value)));
    }
}
