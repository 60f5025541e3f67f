using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Where the game tells what the player does. Each <see cref="IAnalyticsProvider"/> hears all of it.</summary>
public interface IAnalyticsService : IService
{
    void LaunchApplication();

    /// <summary>A step of the lobby's tutorial, from 0.</summary>
    void MetaTutorial(int step);

    /// <summary>A step of the first match, from 1.</summary>
    void BattleTutorial(int step);

    /// <summary>How far the start has come, 10 to 100.</summary>
    void GameLoader(int step);

    void AddMatchEnter();

    void PlayerBattleFinish();

    void AddMatchResult(bool isWinner);

    void StartSearchMatch();

    void SetUserRank(int rank);

    /// <summary>Something of the catalogue, for the game's own money.</summary>
    void BuyItem(int itemId, int cost, int count);

    void BuyChestInShop(string chestName);

    void Revenue(string productId, int count, float cost);

    void GetNewItem(string itemName);

    void UpgradeItem(string itemName, int levelUpgrade);

    void SetUserFirstLoginDate();

    void SetUserLastLoginDate();

    void SetUserLevel(int level);

    void SetUserExp(int exp);

    void SetUserRaiting(int raiting);

    void AddMatchFirstSpawn(string arena, bool withBot, int rank, string itemName);

    void AddVictoryArena(string arena, int side, bool withBot, int rank);

    void AddSpawnItem(string itemName, int upgradeLevel, int side, bool withBot, int rank);

    void AddVictoryItem(string itemName, int upgradeLevel, int side, bool withBot, int rank);

    void SetCoins(int count);

    void SetGems(int count);

    void AddCoins(int count, IncomeMoneyReasons incomeMoneyReasons);

    void AddGems(int count, IncomeMoneyReasons incomeMoneyReasons);

    void AddSkillPoints(int count, IncomeMoneyReasons incomeMoneyReasons);

    void SpentCoins(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason);

    void SpentGems(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason);

    void SpentSkillPoints(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason);

    void TutorialStep(string stepName, int stepIndex);

    void EnterNameStep();

    void GameLoaderMessage(string message);

    void TutorialFinish();

    /// <summary>A search has ended after so many seconds.</summary>
    void Matchmaking(int waitTime, MatchMakingResult matchMakingResult);

    void SendItemInfo();

    void GetChest(string chestName);

    void OpenChest(string chestName);

    void GetCards(string itemName, int count, string source);

    void VideoAdsWatch(string service, string type, string result);

    void SkillTreeUpgrade(string skillName, string branchName, int level);

    /// <summary>A purchase for real money.</summary>
    void Transaction(string productId, string currency, float price, string transactionID, string receipt);
}
