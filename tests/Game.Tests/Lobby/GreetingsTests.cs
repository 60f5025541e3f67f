using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Tests.Ui;

namespace Sixfold.Game.Tests.Lobby;

public sealed class GreetingsTests
{
    [Theory]
    [InlineData(0, false, "")]
    [InlineData(1, false, "OfferDialog")]
    [InlineData(2, false, "ChangeNameDialog OfferDialog")]
    [InlineData(2, true, "RankUpDialog ChangeNameDialog OfferDialog")]
    [InlineData(9, false, "DailyRewardsDialog OfferDialog")]
    [InlineData(9, true, "RankUpDialog DailyRewardsDialog OfferDialog")]
    public void One_window_greets_the_player_after_the_other_and_each_once(int matches, bool isRankNew, string expected)
    {
        using var game = Start(matches);
        UserDBManager.user.Current.is_new_rank = isRankNew;
        game.Dialogs.CreateDialog(ViewName.LobbyScreen);
        var greeted = new List<ViewName>();
        for (var window = 0; window < 5; window++)
        {
            game.Frames(40);
            var open = Enum.GetValues<ViewName>().Where(name => name != ViewName.LobbyScreen && game.Dialogs.IsAnyOpen(view => view.ViewName == name)).ToList();
            Assert.True(open.Count < 2, string.Join(' ', open));
            greeted.AddRange(open);
            if (open.Count > 0)
                game.Dialogs.CloseDialogByName(open[0]);
            // The player is at another page meanwhile.
            if (window != 1)
                continue;
            game.Dialogs.CloseAllBut(default);
            game.Frames(5);
            game.Dialogs.CreateDialog(ViewName.LobbyScreen);
        }
        Assert.Equal(expected, string.Join(' ', greeted));
    }

    /// <summary>What the player sees or is called to as he comes, and how that ends.</summary>
    private static readonly (string Name, Action<ViewWorld> Begin, Action<ViewWorld> End)[] Matters =
    [
        ("a message", static game => game.Dialogs.CreateDialog(ViewName.AlertDialog), static game => game.Dialogs.CloseDialogByName(ViewName.AlertDialog)),
        ("the program's sign", static _ => new SceneObject("LoadingLogo"), static game => game.World.Find("LoadingLogo")!.Destroy()),
        ("the question where he goes on", static _ => GoOnElsewhere(), static _ => ProfileState.Current.ComeBack()),
        ("a look round after his no", static _ =>
        {
            GoOnElsewhere();
            ProfileState.Current.LookRound();
        }, static _ => ProfileState.Current.ComeBack()),
        ("the choice between two profiles", static _ => ProfileState.Current.Ask("other"), static _ => ProfileState.Current.Choose(isOther: false)),
        ("the match that he dropped out of", static _ => (Device.lastRoom, Device.lastRoomTime) = ("lost", DateTime.UtcNow), static _ => Device.lastRoom = ""),
        ("his party's match", static _ => Parties.NextMatch = new SearchMatchData(GameModes.Deathmatch), static _ => Parties.NextMatch = null),
        ("his party's page", static game =>
        {
            game.World.Module<PlayerBackend>().AccountId = "own";
            Parties.Open(null, null);
            Parties.Current!.AddMember("friend", "Friend", 0, 0);
            Parties.ShowPage();
        }, static _ => Parties.Leave(Parties.Current, fromGameEnd: false)),
        ("goods that he has paid for", static _ => App.Instance.StartRoutine(PrimeShopItem.ApplyPrimeRewards()), static game =>
        {
            for (var frames = 0; game.Dialogs.GetOpenedDialogByName(ViewName.PrimeIAPConfirmation) is null && frames < 500; frames++)
                game.Frames(1);
            game.Frames(40);
            Assert.False(IsGreeted(game));
            game.Dialogs.CloseDialogByName(ViewName.PrimeIAPConfirmation);
        }),
    ];

    [Fact]
    public void What_the_player_is_on_to_comes_first() => Cases.Run(Matters, static matter => matter.Name, static () => Start(matches: 9), static (game, matter) =>
    {
        (UserDBManager.user.Current.firstLaunch, UserDBManager.user.Current.currentDayForReward) = (false, 0);
        game.Dialogs.CreateDialog(ViewName.LobbyScreen);
        matter.Begin(game);
        game.Frames(10);
        Assert.False(IsGreeted(game));
        matter.End(game);
        game.Frames(40);
        Assert.True(IsGreeted(game));
        game.Dialogs.CloseAllBut(default);
        game.Frames(5);
    });

    private static UserDeviceRecord Device => UserDBManager.userDevice.Current;

    private static IPartyService Parties => App.Instance.Get<IPartyService>()!;

    private static void GoOnElsewhere()
    {
        ProfileState.Current.Settle(isGuest: false);
        ProfileState.Current.Leave();
    }

    private static bool IsGreeted(ViewWorld game) => game.Dialogs.IsAnyOpen(static view => view.ViewName is ViewName.DailyRewardsDialog or ViewName.OfferDialog);

    private static ViewWorld Start(int matches)
    {
        var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        (UserDBManager.user.Current.isMetaTutorialFinished, UserDBManager.user.Current.totalGamePlayCount) = (true, matches);
        return game;
    }
}
