using System.Collections;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IAnalyticsService"/>
[InjectionAlias(typeof(IAnalyticsService))]
public sealed class AnalyticsService : Service, IAnalyticsService
{
    private readonly float[] _deltaTimeHistory = new float[100];
    private int _deltaTimeHistoryIndex;
    private List<IAnalyticsProvider> _providers = [];

    public override void Run()
    {
        base.Run();
        _providers = [Owner.Add<AmplitudeProvider>()];
        Tell(static provider => provider.initialize());
        Subscribe(NotificationType.OnGameStart, OnGameStart);
        Subscribe(NotificationType.OnGameResult, OnGameResult);
        Subscribe(NotificationType.ShowView, OnSearchMatchDialog);
        StartRoutine(ListenToUser());
    }

    /// <summary>Frames a second, by this frame alone.</summary>
    public int GetCurrentFPS() => (int)MathF.Round(1 / World.Clock.Delta);

    /// <summary>Frames a second over the last hundred frames; too many before there were so many.</summary>
    public int GetAverageFPS()
    {
        var seconds = 0f;
        foreach (var frame in _deltaTimeHistory)
            seconds += frame;
        return (int)MathF.Round(_deltaTimeHistory.Length / seconds);
    }

    public void LaunchApplication() => Tell(static provider => provider.LaunchApplication());

    public void MetaTutorial(int step) => Tell(provider => provider.MetaTutorial(step));

    public void BattleTutorial(int step) => Tell(provider => provider.BattleTutorial(step));

    public void GameLoader(int step) => Tell(provider => provider.GameLoader(step));

    public void AddMatchEnter() => Tell(static provider => provider.AddMatchEnter());

    public void PlayerBattleFinish() => Tell(static provider => provider.PlayerBattleFinish());

    public void AddMatchResult(bool isWinner) => Tell(provider => provider.AddMatchResult(isWinner));

    public void StartSearchMatch() => Tell(static provider => provider.StartSearchMatch());

    public void SetUserRank(int rank) => Tell(provider => provider.SetUserRank(rank));

    public void BuyItem(int itemId, int cost, int count) => Tell(provider => provider.BuyItem(itemId, cost, count));

    public void BuyChestInShop(string chestName) => Tell(provider => provider.BuyChestInShop(chestName));

    public void Revenue(string productId, int count, float cost) => Tell(provider => provider.Revenue(productId, count, cost));

    public void GetNewItem(string itemName) => Tell(provider => provider.GetNewItem(itemName));

    public void UpgradeItem(string itemName, int levelUpgrade) => Tell(provider => provider.UpgradeItem(itemName, levelUpgrade));

    public void SetUserFirstLoginDate() => Tell(static provider => provider.SetUserFirstLoginDate());

    public void SetUserLastLoginDate() => Tell(static provider => provider.SetUserLastLoginDate());

    public void SetUserLevel(int level) => Tell(provider => provider.SetUserLevel(level));

    public void SetUserExp(int exp) => Tell(provider => provider.SetUserExp(exp));

    public void SetUserRaiting(int raiting) => Tell(provider => provider.SetUserRaiting(raiting));

    public void AddMatchFirstSpawn(string arena, bool withBot, int rank, string itemName) => Tell(provider => provider.AddMatchFirstSpawn(arena, withBot, rank, itemName));

    public void AddVictoryArena(string arena, int side, bool withBot, int rank) => Tell(provider => provider.AddVictoryArena(arena, side, withBot, rank));

    public void AddSpawnItem(string itemName, int upgradeLevel, int side, bool withBot, int rank) => Tell(provider => provider.AddSpawnItem(itemName, upgradeLevel, side, withBot, rank));

    public void AddVictoryItem(string itemName, int upgradeLevel, int side, bool withBot, int rank) => Tell(provider => provider.AddVictoryItem(itemName, upgradeLevel, side, withBot, rank));

    public void SetCoins(int count) => Tell(provider => provider.SetCoins(count));

    public void SetGems(int count) => Tell(provider => provider.SetGems(count));

    public void AddCoins(int count, IncomeMoneyReasons incomeMoneyReasons) => Tell(provider => provider.AddCoins(count, incomeMoneyReasons));

    public void AddGems(int count, IncomeMoneyReasons incomeMoneyReasons) => Tell(provider => provider.AddGems(count, incomeMoneyReasons));

    public void AddSkillPoints(int count, IncomeMoneyReasons incomeMoneyReasons) => Tell(provider => provider.AddSkillPoints(count, incomeMoneyReasons));

    public void SpentCoins(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason) => Tell(provider => provider.SpentCoins(count, deltaCount, outcomeMoneyReason));

    public void SpentGems(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason) => Tell(provider => provider.SpentGems(count, deltaCount, outcomeMoneyReason));

    public void SpentSkillPoints(int count, int deltaCount, OutcomeMoneyReasons outcomeMoneyReason) => Tell(provider => provider.SpentSkillPoints(count, deltaCount, outcomeMoneyReason));

    public void TutorialStep(string stepName, int stepIndex) => Tell(provider => provider.TutorialStep(stepName, stepIndex, GetAverageFPS()));

    public void EnterNameStep() => Tell(static provider => provider.EnterNameStep());

    public void GameLoaderMessage(string message) => Tell(provider => provider.GameLoaderMessage(message));

    public void TutorialFinish() => Tell(static provider => provider.TutorialFinish());

    public void Matchmaking(int waitTime, MatchMakingResult matchMakingResult) => Tell(provider => provider.Matchmaking(waitTime, matchMakingResult));

    public void SendItemInfo() => Tell(static provider => provider.SendItemInfo());

    public void GetChest(string chestName) => Tell(provider => provider.GetChest(chestName));

    public void OpenChest(string chestName) => Tell(provider => provider.OpenChest(chestName));

    public void GetCards(string itemName, int count, string source) => Tell(provider => provider.GetCards(itemName, count, source));

    public void VideoAdsWatch(string service, string type, string result) => Tell(provider => provider.VideoAdsWatch(service, type, result));

    public void SkillTreeUpgrade(string skillName, string branchName, int level) => Tell(provider => provider.SkillTreeUpgrade(skillName, branchName, level));

    public void Transaction(string productId, string currency, float price, string transactionID, string receipt) => Tell(provider => provider.Transaction(productId, currency, price, transactionID, receipt));

    protected override void OnFrame()
    {
        _deltaTimeHistoryIndex = (_deltaTimeHistoryIndex + 1) % _deltaTimeHistory.Length;
        _deltaTimeHistory[_deltaTimeHistoryIndex] = World.Clock.Delta;
    }

    private void Tell(Action<IAnalyticsProvider> what)
    {
        foreach (var provider in _providers)
            what(provider);
    }

    private IEnumerator ListenToUser()
    {
        while (!UserDBManager.WasInited)
            yield return null;
        UserTable.onRankUpdate += SetUserRank;
        UserTable.onPlayerAddItem += BuyItem;
    }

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
