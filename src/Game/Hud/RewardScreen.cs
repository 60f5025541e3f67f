using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What a match that wasn't lost pays: the reward of the player's rank, and on top that of his league.</summary>
public sealed class RewardScreen : BaseViewController
{
    public SceneObject? rewardItemPrefab;
    public SceneObject? rewardsContainer;

    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly INetService netService = null!;

    private readonly Dictionary<MoneyType, int> rewards = [];
    private bool isTaken;

    public void OnTakeRewardsButtonClick()
    {
        if (isTaken)
            return;
        isTaken = true;
        Dispatch(NotificationType.PlayUISound, PlaySoundNotificationParams.Create(UISoundType.DefaultButtonClick));
        foreach (var (money, count) in rewards)
            Pay(money, count);
        CanvasGroup!.Interactable = false;
        netService.LeaveRoom();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var reward in DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(playerDataService.Rank)?.CurrencyRewards ?? [])
            Add(reward.currencyType, reward.currencyCount);
        foreach (var bonus in LeaguesSettings.Instance.GetLeague(playerDataService.LigueScore).GetLigueBonus)
            Add(bonus.GetMoneyType, bonus.GetCount);
        foreach (var (money, count) in rewards)
        {
            var item = rewardItemPrefab!.Copy(rewardsContainer!.Transform);
            item.GetAllInChildren<Image>()[^1].Sprite = ResourcesConfigs.Instance.GetIconByType(money);
            item.GetInChildren<Label>()!.Text = $"x{count.ToString(CultureInfo.InvariantCulture)}";
        }

        void Add(MoneyType money, int count) => rewards[money] = rewards.GetValueOrDefault(money) + count;
    }

    /// <summary>The lobby lets it fly into the purse.</summary>
    private void Pay(MoneyType money, int count)
    {
        playerDataService.AddCurrency(money, count);
        var settings = GameSettings.Instance;
        switch (money)
        {
            case MoneyType.SoftCurrency:
                settings.flySoftCount += count;
                break;
            case MoneyType.HardCurrency:
                settings.flyHardCount += count;
                break;
            case MoneyType.KeysCurrency:
                settings.flyKeysCount += count;
                break;
        }
    }
}
