using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>
/// The days of this week with their rewards. Its data is [the day's <see cref="DailyRewardPack"/>, whether it has been taken]. The player
/// owns a new day's reward already; taking it only lets it fly to its place.
/// </summary>
public sealed class DailyRewardsDialog : BaseViewController
{
    private const int DaysOfWeek = 7;

    /// <summary>Seconds for which the player sees the taken reward before the dialog can be left.</summary>
    private const float StampSeconds = 0.55f;

    /// <summary>One for each day of a week. The last one is the largest.</summary>
    public List<DailyRewardItem> days = [];

    /// <summary>Their texts take the week, and the days taken of all.</summary>
    public LocalizedItem? week_label_txt, got_rewards_txt;

    /// <summary>Counts down to the next day, and then tells how to get its reward.</summary>
    public Label? timer;

    /// <summary>Shown when there is something to take, and when there isn't.</summary>
    public SceneObject? takeButton, closeButton;

    [Inject] private readonly ILocaleService localeService = null!;

    private DailyRewardPack current_pack;
    private bool got_rewards = true;
    private int shownSeconds = -1;

    private static int Today => UserDBManager.user.Current.currentDayForReward;

    /// <summary>To open the dialog with.</summary>
    public static object[] DataOfToday(bool isTaken) => [DailyRewardsSetting.Instance.GetDailyRewardsForDay(Today), isTaken];

    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        (current_pack, got_rewards) = data is object[] and [DailyRewardPack pack, bool isTaken] ? (pack, isTaken) : (DailyRewardsSetting.Instance.GetDailyRewardsForDay(Today), true);
        // A finished week gives way to the next one.
        ShowWeek(got_rewards && Today % DaysOfWeek == 0 && Today < DailyRewardsSetting.Instance.MaxDays ? Today + 1 : Today);
    }

    public override void OnShroudClicked() => OnClose();

    public override void OnEnter() => OnTakeRewardsClick();

    public void OnTakeRewardsClick()
    {
        if (got_rewards)
        {
            UISoundType.DefaultButtonClick.Play();
            OnClose();
            return;
        }
        got_rewards = true;
        UISoundType.BattleSeasonRewardGet.Play();
        ShowWeek(Today);
        days.ElementAtOrDefault((Today - 1) % DaysOfWeek)?.Stamp();
        StartRoutine(GoOn());
    }

    public void OnClose()
    {
        // Left while the taken reward was still shown.
        if (IsClosing)
            return;
        Dispatch(NotificationType.ShowAllScreens);
        Dispatch(NotificationType.ShowAllWidgets);
        CloseItself();
        Dispatch(NotificationType.OnDailyRewardClosed);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        // With the money, so that what comes in is seen to fly there afterwards.
        Dispatch(NotificationType.HideAllWidgets);
        GiveWayToParty(OnClose);
    }

    protected override void OnFrame()
    {
        var left = DailyRewardsSetting.TimeToNextDay;
        if ((int)left.TotalSeconds == shownSeconds)
            return;
        shownSeconds = (int)left.TotalSeconds;
        var next = DailyRewardsSetting.IsRewardWaiting ? localeService.GetString("ids_daily_rewards_reopen_window") : left.TimeSpanToString();
        timer.Write($"{localeService.GetString("ids_daily_reward_timer_label")} {next}");
    }

    private static void Show(LocalizedItem? text, params int[] values)
    {
        if (text is null)
            return;
        text.values = [.. values.Select(value => value.ToString(CultureInfo.InvariantCulture))];
        text.ApplyLocalizedString();
    }

    /// <summary>After the last day of a week shows the next week. After any other day closes the dialog.</summary>
    private IEnumerator GoOn()
    {
        yield return Wait.Seconds(StampSeconds);
        if (Today % DaysOfWeek == 0 && Today < DailyRewardsSetting.Instance.MaxDays)
            ShowWeek(Today + 1);
        else
            OnClose();
    }

    /// <param name="day">Any of the week.</param>
    private void ShowWeek(int day)
    {
        var setting = DailyRewardsSetting.Instance;
        var week = Math.Max(0, day - 1) / DaysOfWeek;
        for (var i = 0; i < days.Count; i++)
        {
            var shown = week * DaysOfWeek + i + 1;
            days[i].Init(shown, setting.GetDailyRewardsForDay(shown), shown == current_pack.day, got_rewards);
        }
        Show(week_label_txt, week + 1);
        Show(got_rewards_txt, got_rewards ? Today : Today - 1, setting.MaxDays);
        takeButton?.SetActive(!got_rewards);
        closeButton?.SetActive(got_rewards);
    }
}
