using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Writes down the events that the publisher evaluates. Their names and properties are known to his evaluations.</summary>
public sealed class AmplitudeProvider : DIBehaviour, IAnalyticsProvider
{
    private IAnalyticsPlatform _amplitude = null!;

    public void initialize()
    {
        _amplitude = Platforms.Analytics;
        _amplitude.Initialize(PublisherSettings.Instance.analyticsKey);
    }

    public void LaunchApplication() => _amplitude.LogEvent("LAUNCH_APPLICATION");

    public void MetaTutorial(int step) => _amplitude.LogEvent("meta_tutorial", ("Step", step));

    public void BattleTutorial(int step) => _amplitude.LogEvent("battle_tutorial", ("Step", step));

    public void GameLoader(int step) => _amplitude.LogEvent("game_loader", ("Step", step));

    public void AddMatchEnter() => _amplitude.LogEvent("user_match_enter");

    public void PlayerBattleFinish() => _amplitude.LogEvent("user_battle_finish");

    public void AddMatchResult(bool isWinner) => _amplitude.LogEvent("user_match_result", ("isWinner", isWinner));

    public void StartSearchMatch() => _amplitude.LogEvent("start_search_match");

    public void SetUserRank(int rank)
    {
        _amplitude.SetUserProperty("user_rank", rank);
        _amplitude.LogEvent("user_rank", ("Rank", rank));
    }

    public void BuyItem(int itemId, int cost, int count) => _amplitude.LogEvent("buy_item", ("itemId", itemId), ("cost", cost), ("count", count));

    public void VideoAdsWatch(string service, string type, string result) => _amplitude.LogEvent("video_ads", ("service", service), ("type", type), ("result", result));

    public void Transaction(string productId, string currency, float price, string transactionID, string receipt) => _amplitude.LogEvent("transaction",
        ("productId", productId), ("currencyCode", currency), ("price", price), ("transactionID", transactionID), ("receipt", receipt));
}
