using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>
/// The days of this week with their rewards. Its data is whether a new day has begun; what that brings is the player's
/// already, and flies to his money when the dialog closes.
/// </summary>
public sealed class DailyRewardsDialog : BaseViewController
{
    private const int DaysOfWeek = 7;

    /// <summary>One for each day of a week.</summary>
    public List<DailyRewardItem> days = [];

    /// <summary>Counts down to the next day.</summary>
    public Label? timer;

    /// <summary>Shown when there is something to take, and when there isn't.</summary>
    public SceneObject? takeButton, closeButton;

    [Inject] private readonly ILocaleService localeService = null!;

    private int shownSeconds = -1;

    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        var isNew = data is true;
        var today = UserDBManager.user.Current.currentDayForReward;
        var firstDay = Math.Max(0, today - 1) / DaysOfWeek * DaysOfWeek + 1;
        for (var i = 0; i < days.Count; i++)
            days[i].Init(firstDay + i, DailyRewardsSetting.Instance.GetDailyRewardsForDay(firstDay + i).commonReward, today, isNew);
        takeButton?.SetActive(isNew);
        closeButton?.SetActive(!isNew);
        if (isNew)
            UISoundType.BattleSeasonRewardGet.Play();
    }

    public override void OnShroudClicked() => OnClose();

    public void OnTakeRewardsClick()
    {
        UISoundType.DefaultButtonClick.Play();
        OnClose();
    }

    public void OnClose()
    {
        Dispatch(NotificationType.ShowAllWidgets);
        CloseItself();
        Dispatch(NotificationType.OnDailyRewardClosed);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.ShowView, OnShowView);
    }

    protected override void OnFrame()
    {
        var left = DailyRewardsSetting.TimeToNextDay;
        if ((int)left.TotalSeconds == shownSeconds)
            return;
        shownSeconds = (int)left.TotalSeconds;
        timer.Write(string.Create(
            CultureInfo.InvariantCulture, $"{localeService.GetString("ids_daily_reward_timer_label")} {left.Hours:00}:{left.Minutes:00}:{left.Seconds:00}"));
    }

    private void OnShowView(NotificationType type, NotificationParams? sent)
    {
        if (sent is ShowViewNotificationParams { ViewName: ViewName.TeamLobbyScreen })
            OnClose();
    }
}
