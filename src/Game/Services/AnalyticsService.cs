using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IAnalyticsService"/>
[InjectionAlias(typeof(IAnalyticsService))]
public sealed class AnalyticsService : Service, IAnalyticsService
{
    public override void Run()
    {
        base.Run();
        Subscribe(NotificationType.OnGameStart, OnGameStart);
        Subscribe(NotificationType.OnGameResult, OnGameResult);
        Subscribe(NotificationType.ShowView, OnSearchMatchDialog);
    }

    public void MetaTutorial(int step) => Platforms.Analytics.LogEvent("meta_tutorial", ("Step", step));

    public void BattleTutorial(int step) => Platforms.Analytics.LogEvent("battle_tutorial", ("Step", step));

    public void GameLoader(int step) => Platforms.Analytics.LogEvent("game_loader", ("Step", step));

    public void AddMatchEnter() => Platforms.Analytics.LogEvent("user_match_enter");

    public void AddMatchResult(bool isWinner) => Platforms.Analytics.LogEvent("user_match_result", ("isWinner", isWinner));

    public void StartSearchMatch() => Platforms.Analytics.LogEvent("start_search_match");

    public void SetUserRank(int rank)
    {
        Platforms.Analytics.SetUserProperty("user_rank", rank);
        Platforms.Analytics.LogEvent("user_rank", ("Rank", rank));
    }

    public void BuyItem(int itemId, int cost, int count) =>
        Platforms.Analytics.LogEvent("buy_item", ("itemId", itemId), ("cost", cost), ("count", count));

    public void Transaction(string productId, string currency, float price, string transactionID, string receipt) =>
        Platforms.Analytics.LogEvent("transaction",
            ("productId", productId), ("currencyCode", currency), ("price", price), ("transactionID", transactionID), ("receipt", receipt));

    private void OnGameStart(NotificationType type, NotificationParams? data) => AddMatchEnter();

    private void OnGameResult(NotificationType type, NotificationParams? data)
    {
        if (data is { GetData: null or bool })
            AddMatchResult(data.GetData is true);
    }

    private void OnSearchMatchDialog(NotificationType type, NotificationParams? data)
    {
        if (data is ShowViewNotificationParams { ViewName: ViewName.SearchMatchDialog })
            StartSearchMatch();
    }
}
