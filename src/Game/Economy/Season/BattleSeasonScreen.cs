using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The ladder of the season: its levels side by side, and the chosen reward large above them.</summary>
public sealed class BattleSeasonScreen : BaseViewController, ICellSource
{
    /// <summary>A date that is further away tells players nothing.</summary>
    private const int MostDaysShown = 99;

    private const float SecondsToLayout = 0.1f, GlideSeconds = 0.8f;

    /// <summary>A level with few rewards, and one with two for everybody and three of the pass.</summary>
    public BattleSeasonItem? normalItem, wideItem;

    public CellList? scroller;
    public BattleSeasonRewardDemoView? active_item_view;

    /// <summary>How long the season still lasts; hidden while that is long, and after its end, which ends nothing.</summary>
    public LocalizedItem? season_end_txt;

    /// <summary>Looks at the chosen reward from all sides.</summary>
    public SceneObject? inspectButton;

    /// <summary>Leads to the passes, while there is one that is of use.</summary>
    public SceneObject? offersButton;

    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private BattleSeasonLevelCondition[] battle_season_info = [];
    private BattleSeasonItem.BattleSeasonRewardInfo? last_active_item;

    public void InspectActiveItem()
    {
        if (last_active_item is not { } info)
            return;
        UISoundType.DefaultButtonClick.Play();
        var (pack, icon) = (info.reward_pack_info, info.icons_src_info.item_icon);
        if (DBManager.chestTable.GetRecordByItemId(info.Item?.id ?? 0) is { } chest)
        {
            CaseOpeningData.PreviewOfSeason(chest.id, pack.count).Show(hidesDialogs: true);
        }
        else if ((info.Item ?? info.res_record) is { } thing)
        {
            // It fills the window, and shows all else again when it closes.
            Dispatch(NotificationType.HideAllDialogs);
            Dispatch(NotificationType.HideAllScreens);
            Dispatch(NotificationType.HideAllWidgets);
            CaseInspectData.OfReward(thing, icon, info.Item is null && pack.count >= 2 ? pack.count : -1).Show();
        }
    }

    public void ShowInfo() => Open(ViewName.MissionSelectScreen);

    public void ShowOffers() => Open(ViewName.BattleSeasonOffersDialog);

    public int GetNumberOfCells(CellList list) => battle_season_info.Length;

    public float GetCellViewSize(CellList list, int dataIndex) => ((RectTransform)TemplateOf(battle_season_info[dataIndex]).Transform).Size.X;

    public CellView GetCellView(CellList list, int dataIndex, int cellIndex)
    {
        var level = battle_season_info[dataIndex];
        var cell = list.GetCellView(TemplateOf(level));
        cell.Init(level);
        cell.OnActiveItemClick += SelectActiveItem;
        if (last_active_item is { } chosen && chosen.level == level.level)
            cell.item_icons[chosen.position].active_border_image?.Owner.SetActive(true);
        return cell;
    }

    public void SelectActiveItem(BattleSeasonItem.BattleSeasonRewardInfo info)
    {
        foreach (var icon in (scroller?.ActiveCells ?? []).OfType<BattleSeasonItem>().SelectMany(static cell => cell.item_icons))
            icon.active_border_image?.Owner.SetActive(icon == info.view);
        last_active_item = info;
        active_item_view?.ShowReward(info);
        active_item_view?.levelText.Write(info.level.ToString(CultureInfo.InvariantCulture));
        inspectButton?.SetActive(true);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        battle_season_info = BattleSeasonSetting.Instance.Levels;
        ShowTimeLeft(BattleSeasonSetting.Instance.EndDate - DateTime.UtcNow);
        inspectButton?.SetActive(false);
        ShowOffersButton();
        Subscribe(NotificationType.OnGetBattleSeasonVip, (_, _) => ShowOffersButton());
        Subscribe(NotificationType.OnGetNewBattleSeasonLevel, (_, _) => OnNewLevel());
        StartRoutine(ShowLevels());
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.LobbyScreen, false));
        TakeNote();
    }

    /// <summary>If the player leaves rewards untaken, the mark that leads here is set again.</summary>
    protected override void OnDestroy()
    {
        if (!World.IsQuitting && SeasonRewards.IsAnyWaiting(playerDataService))
            Mark(true);
        base.OnDestroy();
    }

    /// <summary>Removes the mark that leads here, since the player is here.</summary>
    private void TakeNote()
    {
        var user = UserDBManager.user.Current;
        user.is_new_season_level = false;
        user.Save();
        Mark(false);
    }

    private void Mark(bool isMarked) => Dispatch(NotificationType.ShowNewAlertOnMainMenuItem, new NotificationParams(new object[] { ViewName.BattleSeasonScreen, isMarked }));

    /// <summary>Goes to where the player is. Until he chooses something, the stage belongs to the rarest thing that he can still win.</summary>
    private IEnumerator ShowLevels()
    {
        if (scroller is null)
            yield break;
        // The list's room is known once it has been laid out.
        yield return null;
        var (level, position) = SeasonRewards.FindRarest(playerDataService);
        SelectActiveItem(BattleSeasonItem.RewardOf(level, position));
        scroller.Source = this;
        yield return Wait.Seconds(SecondsToLayout);
        GoToOwnLevel(0);
    }

    /// <summary>Bought with the larger pass.</summary>
    private void OnNewLevel()
    {
        foreach (var row in (scroller?.ActiveCells ?? []).OfType<BattleSeasonItem>())
            row.ShowReached();
        GoToOwnLevel(GlideSeconds);
        ShowOffersButton();
        // The menu hears of the new level only after this.
        CallLater(TakeNote, 0);
    }

    /// <summary>The next level to reach comes to the middle.</summary>
    private void GoToOwnLevel(float seconds) =>
        scroller?.Jump(Math.Min(UserDBManager.user.Current.battle_season_level, battle_season_info.Length - 1), listOffset: 0.5f, usesSpacing: false, seconds: seconds);

    private void ShowOffersButton() => offersButton?.SetActive(!UserDBManager.user.Current.season_vip_status || SeasonRewards.IsLargePassOfUse);

    private void ShowTimeLeft(TimeSpan left)
    {
        if (season_end_txt is null)
            return;
        season_end_txt.Owner.SetActive(left > TimeSpan.Zero && left.TotalDays < MostDaysShown);
        season_end_txt.values = [string.Create(CultureInfo.InvariantCulture, $"{left.Days}D {left.Hours}H {left.Minutes}m")];
        season_end_txt.ApplyLocalizedString();
    }

    private BattleSeasonItem TemplateOf(BattleSeasonLevelCondition level) =>
        (level.commonRewards.Count >= 2 && level.VIPRewards.Count >= 3 ? wideItem : normalItem) ?? throw new InvalidOperationException($"{this} has no template for a level.");

    private void Open(ViewName view)
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(view));
    }
}
