using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Tells when the next daily reward comes, or how many matches are missing to the first.</summary>
public sealed class DailyRewardTile : DIBehaviour
{
    public Button? dailyRewardsButton;
    public Label? dailyRewardsTime;

    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly IPlayerDataService player_data_service = null!;
    [Inject] private readonly GameSettings game_settings = null!;

    private int shownSeconds = -1;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.LanguageChanged, (_, _) => shownSeconds = -1);
    }

    protected override void OnFrame()
    {
        var left = DailyRewardsSetting.TimeToNextDay;
        if ((int)left.TotalSeconds == shownSeconds)
            return;
        shownSeconds = (int)left.TotalSeconds;
        var (played, needed) = (player_data_service.GamePlayCount, game_settings.OpenDailyRewardsScreenAfter);
        dailyRewardsButton?.Interactable = played >= needed;
        dailyRewardsTime.Write(
            played < needed ? locale_service.Format("ids_daily_rewards_left_matches", played, needed)
            : DailyRewardsSetting.IsRewardWaiting ? locale_service.GetString("ids_daily_rewards_get_rewards")
            : left.TimeSpanToString());
    }
}
