using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Hud;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Hud;

public sealed class RewardTests
{
    [Fact]
    public void A_win_pays_once_with_the_leagues_share_and_a_case()
    {
        using var game = new PlayerGame();
        var league = LeaguesSettings.Instance.GetLeagues.First(static league => league.GetLigueBonus.Length > 0);
        game.User.playerLigue = league.LigueScore;
        var reward = new MatchReward(game.Data, GameSettings.Instance);
        var due = reward.Plain.Concat(reward.League).Where(static pack => pack.resource == MoneyType.SoftCurrency).Sum(static pack => pack.count);
        var before = game.User.softCurrency;

        reward.TakePlain();
        reward.TakePlain();
        Assert.False(reward.TryTake(reward.Double));
        Assert.Equal(before + due, game.User.softCurrency);
        Assert.True(due > reward.Plain.First().count);
        Assert.True(reward.DroppedCaseId > 0);
    }

    [Fact]
    public void Whoever_is_to_give_his_opinion_has_his_pay_first()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var user = UserDBManager.user.Current;
        (user.isShowRateDialog, user.totalWinsCount) = (true, GameSettings.Instance.OpenRateGameDialogAfterWin);
        game.Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.RewardScreen, data: new MatchReward(App.Instance.Get<IPlayerDataService>()!, GameSettings.Instance)));
        game.Frames(60);
        var screen = (RewardScreen)game.Dialogs.GetOpenedDialogByName(ViewName.RewardScreen)!;
        screen.Owner.GetInChildren<WINBonusRewardItem>()!.OnClickButton();
        game.Frames(60);
        Assert.Null(game.Dialogs.GetOpenedDialogByName(ViewName.RateGameDialog));

        var before = user.softCurrency;
        screen.OnTakeRewardsButtonClick();
        game.Frames(60);
        Assert.True(user.softCurrency > before);
        var question = (RateGameDialog)game.Dialogs.GetOpenedDialogByName(ViewName.RateGameDialog)!;
        question.OnRateUsClick();
        game.Frames(60);
        // His thanks are still to be read.
        Assert.True(screen.Exists());
        Assert.NotNull(game.Dialogs.GetOpenedDialogByName(ViewName.AlertDialog));
    }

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
        Assert.Equal(label is null ? [] : [(locale.GetString(label), 30)], points.Select(static point => (point.name, point.value)));
    }
}
