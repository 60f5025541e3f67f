using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Friends;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;
using Sixfold.Online.Chat;

namespace Sixfold.Game.Tests.Lobby;

public sealed class LobbyScreenTests
{
    [Fact]
    public void The_lobby_tells_what_things_cost_and_how_long_boosters_last()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        UserDBManager.user.Current.isMetaTutorialFinished = true;
        var lobby = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.LobbyScreen)).Owner;
        game.Frames(40);
        // The player was stopped on the first walk, after getting its gun.
        Belongings.Give(DBManager.itemTable.First(static item => item.name == "MP5"), 1);
        UserDBManager.user.Current.isMetaTutorialFinished = false;
        App.Instance.Dispatch(NotificationType.NewItemsChanged);
        Assert.Equal(["Free"], Read("RareCase/Price"));
        UserDBManager.user.Current.isMetaTutorialFinished = true;
        App.Instance.Dispatch(NotificationType.NewItemsChanged);
        var rare = DBManager.chestTable.GetRecordById<ChestRecord>(CaseTile.IdOf(LobbyCase.Rare))!.item!;
        Assert.Equal(["Watch ad", $"{rare.cost}", "$1.99", "$1.99"], Read("FreeCase/Price", "RareCase/Price", "PremiumCase/Price", "Booster/Price"));
        Assert.Equal(3, lobby.GetAllInChildren<OfferPage>().Count);

        UserDBManager.user.Current.StartDoubleArmorBooster(TimeSpan.FromMinutes(65.5), 300);
        game.Frames(40);
        Assert.Equal(["300", "1h 5m"], Read("Booster/Shots", "Booster/Time"));
        Assert.False(lobby.FindDeep("Booster")!.FindDeep("Offer")!.IsActive);

        string[] Read(params string[] paths) => [.. paths.Select(path => lobby.FindDeep(path.Split('/')[0])!.FindDeep(path.Split('/')[1])!.Get<Label>()!.Text)];
    }

    [Fact]
    public void Tips_name_upgrades_until_the_player_has_one()
    {
        const int Kestrel = 15;
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        (UserDBManager.user.Current.isMetaTutorialFinished, UserDBManager.user.Current.totalGamePlayCount) = (true, 1);
        var upgrade = App.Instance.Get<ILocaleService>()!.GetString("ids_upgrade_tips1");
        Assert.Equal(upgrade, Tip());
        UserDBManager.user.Current.totalGamePlayCount = 20;
        Assert.NotEqual(upgrade, Tip());
        UserDBManager.user.Current.totalGamePlayCount = 1;
        Belongings.Give(DBManager.weaponUpgradeTable.GetAllUpgradesForWeapon(Kestrel).First(static level => level.upgradeLevel == 1).itemRecord!, 1);
        Assert.NotEqual(upgrade, Tip());

        string Tip()
        {
            (LobbyTipsWidget.tipType, LobbyTipsWidget.showTips) = (TipType.Loss, true);
            game.Dialogs.CreateDialog(ViewName.LobbyScreen);
            game.Frames(10);
            var text = game.World.Find<LobbyTipsWidget>()!.textField!.Text;
            game.Dialogs.CloseDialogByName(ViewName.LobbyScreen, instant: true);
            game.Frames(5);
            return text;
        }
    }

    [Fact]
    public void One_offer_follows_the_first_reward_of_an_evening()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var user = UserDBManager.user.Current;
        (user.isMetaTutorialFinished, user.totalGamePlayCount) = (true, 9);
        var offered = 0;
        App.Instance.Subscribe(NotificationType.ShowView, (_, sent) => offered += sent is ShowViewNotificationParams { ViewName: ViewName.OfferDialog, Data: string { Length: > 0 } } ? 1 : 0);
        game.Dialogs.CreateDialog(ViewName.LobbyScreen);
        game.Frames(40);
        var reward = Assert.IsType<DailyRewardsDialog>(game.Dialogs.GetOpenedDialogByName(ViewName.DailyRewardsDialog));
        Assert.Equal(0, offered);
        reward.OnClose();
        // The player looks at another page first.
        game.Dialogs.CreateDialog(ViewName.LeaderboardDialog);
        game.Frames(150);
        Assert.Equal(0, offered);
        game.Dialogs.CloseDialogByName(ViewName.LeaderboardDialog, instant: true);
        game.Frames(5);
        Assert.Equal(1, offered);
        game.Dialogs.CloseDialogByName(ViewName.LobbyScreen, instant: true);
        game.Frames(5);
        game.Dialogs.CreateDialog(ViewName.LobbyScreen);
        game.Frames(40);
        Assert.Equal(1, offered);
    }

    [Fact]
    public void The_days_coins_fly_once_the_offer_is_closed()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        (UserDBManager.user.Current.isMetaTutorialFinished, UserDBManager.user.Current.totalGamePlayCount) = (true, 9);
        game.Dialogs.CreateDialog(ViewName.TopMainMenuWidget);
        game.Dialogs.CreateDialog(ViewName.LobbyScreen);
        game.Frames(40);
        Assert.IsType<DailyRewardsDialog>(game.Dialogs.GetOpenedDialogByName(ViewName.DailyRewardsDialog)).OnClose();
        game.Frames(100);
        Assert.NotNull(game.Dialogs.GetOpenedDialogByName(ViewName.OfferDialog));
        Assert.True(GameSettings.Instance.flySoftCount > 0);
        game.Dialogs.CloseDialogByName(ViewName.OfferDialog, instant: true);
        game.Frames(5);
        Assert.Equal(0, GameSettings.Instance.flySoftCount);
    }

    [Fact]
    public void No_view_takes_a_click_on_play_before_it_is_seen()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var (user, launcher) = (UserDBManager.user.Current, App.Instance.Get<IMatchLauncherService>()!);
        (user.isMetaTutorialFinished, user.isBattleTutorialFinished, user.totalGamePlayCount) = (true, true, 9);
        var taken = new List<string>();
        for (var tenths = 1; tenths <= 14; tenths++)
        {
            (user.firstLaunch, user.currentDayForReward) = (false, 0);
            var lobby = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.LobbyScreen)).Owner;
            game.Frames(40);
            var hand = game.World.Module<InputModule>().Played;
            hand.Click(((BaseViewController)game.Dialogs.GetOpenedDialogByName(ViewName.DailyRewardsDialog)!).Owner.FindDeep("Take")!);
            game.Frames(tenths * 5);
            hand.Click(lobby.FindDeep("Play")!);
            game.Frames(10);
            var isOffered = game.Dialogs.IsAnyOpen(static view => view.ViewName == ViewName.OfferDialog);
            taken.Add(launcher.IsActiveSearching ? isOffered ? "both" : "play" : "view");
            launcher.InterruptSearching();
            game.Dialogs.CloseAllBut(default);
            game.Frames(50);
            game.Dialogs.CloseAllBut(default);
            game.Frames(5);
        }
        // First comes the reward that the player takes, and last the offer.
        Assert.Equal(["view", "play", "play", "play", "play", "view"], [taken[0], .. taken[7..11], taken[^1]]);
        Assert.DoesNotContain("both", taken);
    }

    [Fact]
    public void An_offer_that_gives_way_leaves_the_lobby_hidden_behind_what_came()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        (UserDBManager.user.Current.isMetaTutorialFinished, UserDBManager.user.Current.totalGamePlayCount) = (true, 9);
        var lobby = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.LobbyScreen)).Owner;
        game.Frames(40);
        Assert.IsType<DailyRewardsDialog>(game.Dialogs.GetOpenedDialogByName(ViewName.DailyRewardsDialog)).OnClose();
        for (var frames = 0; game.Dialogs.GetOpenedDialogByName(ViewName.OfferDialog) is null && frames < 100; frames++)
            game.Frames(1);
        new CaseOpeningData(CaseTile.IdOf(LobbyCase.Free)).Show();
        game.Frames(5);
        Assert.Null(game.Dialogs.GetOpenedDialogByName(ViewName.OfferDialog));
        Assert.False(lobby.IsActive);
    }

    /// <summary>In a wide window both pages are of different sizes.</summary>
    [Theory]
    [InlineData("Play", 1920)]
    [InlineData("Play", 2560)]
    [InlineData("Maps", 2560)]
    [InlineData("Party", 2560)]
    public void Who_presses_once_more_what_led_to_the_partys_page_stays_in_the_party(string button, int width)
    {
        using var game = new ViewWorld();
        game.World.Module<CameraModule>().PixelSize = new Vector2(width, 1080);
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        game.World.Module<PlayerBackend>().AccountId = "me";
        var parties = App.Instance.Get<IPartyService>()!;
        parties.Open(null, null);
        parties.Current!.AddMember("b", "Bea", 0, 0);
        parties.Current.TransferOwnershipTo("b");
        var lobby = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.LobbyScreen)).Owner;
        game.Frames(1);
        var place = PlayedInput.MiddleOf(lobby.FindDeep(button)!);
        for (var clicks = 0; clicks < 2; clicks++)
        {
            game.Frames(60);
            game.World.Module<InputModule>().Played.Click(place);
        }
        game.Frames(10);
        Assert.NotNull(game.Dialogs.GetOpenedDialogByName(ViewName.TeamLobbyScreen));
        Assert.True(parties.Current is { IsShared: true });
    }

    /// <summary>He reached for the lobby, of which nothing is left: neither does it do anything below the page, nor the page.</summary>
    [Theory]
    [InlineData(ViewName.TeamLobbyScreen)]
    [InlineData(ViewName.SearchMatchDialog)]
    public void Who_clicks_as_a_page_covers_the_lobby_by_itself_presses_nothing(ViewName page)
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var lobby = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.LobbyScreen)).Owner;
        game.Frames(60);
        game.World.Module<PlayerBackend>().AccountId = "me";
        var parties = App.Instance.Get<IPartyService>()!;
        parties.Open(null, null);
        parties.Current!.AddMember("b", "Bea", 0, 0);
        var clicked = new List<string>();
        game.World.Module<PointerModule>().Clicked += thing => clicked.Add(thing.Name);
        game.Dialogs.CreateDialog(page);
        game.World.Module<InputModule>().Played.Click(lobby.FindDeep("Play")!).Click(lobby.FindDeep("Party")!).Strike(Key.Escape);
        game.Frames(30);
        Assert.Empty(clicked);
        Assert.Equal(page, game.Dialogs.GetLastDialog()!.ViewName);
    }

    [Fact]
    public void Nothing_lies_before_the_way_into_a_match()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        (UserDBManager.user.Current.isMetaTutorialFinished, UserDBManager.user.Current.totalGamePlayCount) = (true, 9);
        (UserDBManager.userDevice.Current.lastRoom, UserDBManager.userDevice.Current.lastRoomTime) = ("the match", DateTime.UtcNow);
        game.Dialogs.CreateDialog(ViewName.LobbyScreen);
        game.Frames(40);
        Assert.True(game.Dialogs.IsAnyOpen(static view => view.ViewName == ViewName.AlertDialog));
        Assert.False(IsGreeted());
        ComeAgain();
        Assert.False(IsGreeted());
        UserDBManager.userDevice.Current.lastRoom = "";

        // The party's match has begun, and takes the player along.
        var parties = App.Instance.Get<IPartyService>()!;
        parties.NextMatch = new SearchMatchData(GameModes.Deathmatch);
        ComeAgain();
        Assert.False(IsGreeted());

        // The player has said yes to an invitation.
        parties.NextMatch = null;
        ((IChatTarget)App.Instance.Get<ChatService>()!).OnConnected();
        parties.Ask("friend");
        ComeAgain();
        Assert.False(IsGreeted());

        // He follows a friend into a match, who doesn't answer.
        game.Frames(1200);
        Assert.False(parties.IsAsking);
        App.Instance.Get<IFriendService>()!.JoinFriendGame("friend");
        ComeAgain();
        Assert.False(IsGreeted());
        game.Frames(1600);

        // The party has gathered again on its page.
        game.World.Module<PlayerBackend>().AccountId = "own";
        parties.Open(null, null);
        parties.Current!.AddMember("friend", "Friend", 0, 0);
        ComeAgain();
        Assert.False(IsGreeted());

        parties.Leave(parties.Current, fromGameEnd: false);
        ComeAgain();
        Assert.True(IsGreeted());

        bool IsGreeted() => game.Dialogs.IsAnyOpen(static view => view.ViewName is ViewName.DailyRewardsDialog or ViewName.OfferDialog or ViewName.ChangeNameDialog);

        void ComeAgain()
        {
            // As the menu does on the way to another page.
            game.Dialogs.CloseAllBut(default);
            game.Frames(5);
            game.Dialogs.CreateDialog(ViewName.LobbyScreen);
            game.Frames(40);
        }
    }

    [Fact]
    public void A_rank_that_no_result_has_told_is_celebrated_once()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        (UserDBManager.user.Current.playerRank, UserDBManager.user.Current.is_new_rank) = (3, true);
        (UserDBManager.user.Current.isMetaTutorialFinished, UserDBManager.user.Current.totalGamePlayCount) = (true, 9);
        foreach (var isNew in (bool[])[true, false])
        {
            game.Dialogs.CreateDialog(ViewName.LobbyScreen);
            game.Frames(5);
            Assert.Equal(isNew, game.Dialogs.IsAnyOpen(static view => view.ViewName == ViewName.RankUpDialog));
            // The day's reward waits behind it.
            Assert.Equal(!isNew, game.Dialogs.IsAnyOpen(static view => view.ViewName == ViewName.DailyRewardsDialog));
            game.Dialogs.CloseDialogByName(ViewName.LobbyScreen, instant: true);
            // It goes by itself.
            game.Frames(200);
        }
    }

    [Fact]
    public void Offers_that_the_store_turns_out_not_to_sell_go_and_the_last_one_takes_the_screen_along()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var screen = (OffersScreen)game.Dialogs.CreateDialog(ViewName.OffersScreen);
        screen.InitWithData(0);
        game.Frames(20);
        var offers = screen.Owner.GetAllInChildren<OfferItem>().Select(static card => card.offerInfo!.ProductID).ToList();
        Assert.True(offers.Count > 1);
        Sell(offers[1]);
        Assert.Equal([offers[1]], screen.Owner.GetAllInChildren<OfferItem>().Select(static card => card.offerInfo!.ProductID));
        Sell();
        Assert.False(screen.Exists());

        void Sell(params string[] products)
        {
            Platforms.Store.Open([.. products.Select(static id => new StoreOrder(id, id, false, id))], _ => { });
            game.Frames(3);
            App.Instance.Dispatch(NotificationType.OnIAPInitializedResult, new NotificationParams(true));
            game.Frames(3);
        }
    }

    [Fact]
    public void Offers_stay_below_the_pointer_and_turn_without_it()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var lobby = game.Dialogs.CreateDialog(ViewName.LobbyScreen) as LobbyScreen;
        game.Frames(40);
        var offers = lobby!.Owner.FindDeep("Offers")!;
        var (hand, pages) = (game.World.Module<InputModule>().Played, offers.Get<ScrollPageController>()!);
        hand.MoveTo(PlayedInput.MiddleOf(offers));
        game.Frames(400);
        Assert.Equal(0, pages.currentPageIndex);
        hand.MoveTo(Vector2.Zero);
        game.Frames(400);
        Assert.Equal(1, pages.currentPageIndex);
    }

    [Fact]
    public void A_second_click_on_play_does_not_cancel_the_search()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        UserDBManager.user.Current.isBattleTutorialFinished = true;
        var lobby = (LobbyScreen)game.Dialogs.CreateDialog(ViewName.LobbyScreen);
        game.Frames(40);
        var (hand, play) = (game.World.Module<InputModule>().Played, PlayedInput.MiddleOf(lobby.Owner.FindDeep("Play")!));
        var launcher = App.Instance.Get<IMatchLauncherService>()!;
        for (var click = 0; click < 2; click++)
        {
            hand.Click(play);
            game.Frames(12);
            Assert.True(launcher.IsActiveSearching);
        }

        // Later a click there is meant, and cancels the search.
        game.Frames(40);
        hand.Click(play);
        game.Frames(12);
        Assert.False(launcher.IsActiveSearching);
    }

    [Fact]
    public void A_chosen_map_is_searched_at_once()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var asked = new List<object?>();
        App.Instance.Subscribe(NotificationType.ShowView, (_, sent) => asked.Add(sent is ShowViewNotificationParams { ViewName: ViewName.SearchMatchDialog } search ? search.Data : null));
        var maps = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.ChooseLevelDialog)).Owner.FindDeep("Maps")!;
        game.Frames(3);
        Choose("Forest");
        Choose("Blueprint B");
        Assert.Equal([false, false, (int)GameModes.Deathmatch, (int)SceneIds.TeamdeathMatchLevels.Forest], Assert.IsType<object[]>(asked[0]));
        Assert.Equal([false, false, (int)GameModes.Blueprint, new[] { SceneIds.BlueprintDeathmatchLevels.BlueprintB }], Assert.IsType<object[]>(asked[1]));

        void Choose(string name) =>
            maps.Transform.Children.Single(card => card.Owner.FindDeep("Label")!.Get<Label>()!.Text == name).Owner.Get<Button>()!.OnClick.Invoke();
    }
}
