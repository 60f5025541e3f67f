namespace Sixfold.Game.Services;

/// <summary>
/// Tells one collector what <see cref="IAnalyticsService"/> hears. What a provider leaves out, its collector doesn't learn.
/// </summary>
public interface IAnalyticsProvider
{
    /// <summary>Once, before the first event.</summary>
    void initialize() { }

    void LaunchApplication() { }

    void MetaTutorial(int step) { }

    void BattleTutorial(int step) { }

    void GameLoader(int step) { }

    void AddMatchEnter() { }

    void PlayerBattleFinish() { }

    void AddMatchResult(bool isWinner) { }

    void StartSearchMatch() { }

    void SetUserRank(int rank) { }

    void BuyItem(int itemId, int cost, int count) { }

    void BuyChestInShop(string chestName) { }

    void Revenue(string productId, int count, float cost) { }

    void GetNewItem(string itemName) { }

    void UpgradeItem(string itemName, int levelUpgrade) { }

    void SetUserFirstLoginDate() { }

    void SetUserLastLoginDate() { }

    void SetUserLevel(int level) { }

    void SetUserExp(int exp) { }

    void SetUserRaiting(int raiting) { }

    void AddMatchFirstSpawn(string arena, bool withBot, int rank, string itemName) { }

    void AddVictoryArena(string arena, int side, bool withBot, int rank) { }

    void AddSpawnItem(string itemName, int upgradeLevel, int side, bool withBot, int rank) { }

    void AddVictoryItem(string itemName, int upgradeLevel, int side, bool withBot, int rank) { }

    void SetCoins(int count) { }

    void SetGems(int count) { }

    void AddCoins(int count, IncomeMoneyReasons incomeMoneyReasons) { }

    void AddGems(int count, IncomeMoneyReasons incomeMoneyReasons) { }

    void AddSkillPoints(int count, IncomeMoneyReasons incomeMoneyReasons) { }

    void SpentCoins(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason) { }

    void SpentGems(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason) { }

    void SpentSkillPoints(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason) { }

    /// <param name="stepName">Of the step that begins.</param>
    /// <param name="stepIndex">Its number.</param>
    /// <param name="fps">Frames a second of late.</param>
    void TutorialStep(string stepName, int stepIndex, int fps) { }

    void EnterNameStep() { }

    void GameLoaderMessage(string message) { }

    void TutorialFinish() { }

    void Matchmaking(int waitTime, MatchMakingResult matchMakingResult) { }

    void SendItemInfo() { }

    void GetChest(string chestName) { }

    void OpenChest(string chestName) { }

    void GetCards(string itemName, int count, string source) { }

    void VideoAdsWatch(string service, string type, string result) { }

    void SkillTreeUpgrade(string skillName, string branchName, int level) { }

    void Transaction(string productId, string currency, float price, string transactionID, string receipt) { }
}
