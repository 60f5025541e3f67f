using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Services;

public sealed class AnalyticsTests : IDisposable
{
    private const string Mark = "Analytics: ";

    private readonly PlayerGame game = new();

    public AnalyticsTests() => game.Frames(5);

    /// <summary>All that was told so far, without the lines that the start has written.</summary>
    private string[] Events => [.. game.Lines.Where(static line => line.StartsWith(Mark, StringComparison.Ordinal)).Skip(1).Select(static line => line[Mark.Length..])];

    public void Dispose() => game.Dispose();

    [Fact]
    public void What_happens_is_told_once_under_the_names_that_the_publisher_knows()
    {
        var app = App.Instance;
        app.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SearchMatchDialog));
        app.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.WaitLoaderDialog));
        app.Dispatch(NotificationType.OnGameStart);
        app.Dispatch(NotificationType.OnGameResult, new NotificationParams(true));
        app.Dispatch(NotificationType.OnGameResult, new NotificationParams(null));
        app.Dispatch(NotificationType.OnGameResult);
        Assert.Equal(["start_search_match", "user_match_enter", "user_match_result isWinner=True", "user_match_result isWinner=False"], Events);

        var rank = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(2)!;
        UserDBManager.user.AddRating(1);
        Assert.Equal(4, Events.Length);
        UserDBManager.user.AddRating(rank.raiting);
        Assert.Equal(["the player's user_rank is 2", "user_rank Rank=2"], Events[4..]);
    }

    [Fact]
    public void A_purchase_is_told_with_what_was_paid_and_a_refused_one_is_not()
    {
        var item = DBManager.itemTable.First(static item => item is { ItemType: DBItemType.Ammo, isHidden: false, Cost: > 0, MoneyType: MoneyType.SoftCurrency });
        game.Data.AddCurrency(MoneyType.SoftCurrency, item.Cost);
        Assert.True(Purchase.Of(item, 3).TryBuy());
        Assert.False(Purchase.Of(item).TryBuy());
        Assert.Equal([$"buy_item itemId={item.id} cost={item.Cost} count=3"], Events);
    }

    [Fact]
    public void The_log_keeps_no_receipt()
    {
        App.Instance.Get<AnalyticsService>()!.Transaction("gold_80", "USD", 0.99f, "7", "a receipt that is worth money");
        Assert.Equal(["transaction productId=gold_80 currencyCode=USD price=0.99 transactionID=7 receipt=(kept)"], Events);
    }

    [Fact]
    public void The_frame_rate_is_that_of_the_last_hundred_frames()
    {
        game.Frames(50, 0.1f);
        game.Frames(100, 0.02f);
        Assert.Equal(50, App.Instance.Get<AnalyticsService>()!.GetAverageFPS());
    }
}
