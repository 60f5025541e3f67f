using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Tells the analytics platform what happens.</summary>
public interface IAnalyticsService : IService
{
    /// <summary>A step of the lobby's tutorial, from 0.</summary>
    void MetaTutorial(int step);

    /// <summary>A step of the first match, from 1.</summary>
    void BattleTutorial(int step);

    /// <summary>How far the start has come, 10 to 100.</summary>
    void GameLoader(int step);

    void AddMatchEnter();

    void AddMatchResult(bool isWinner);

    void StartSearchMatch();

    void SetUserRank(int rank);

    void BuyItem(int itemId, int cost, int count);

    /// <summary>A purchase for real money.</summary>
    void Transaction(string productId, string currency, float price, string transactionID, string receipt);
}
