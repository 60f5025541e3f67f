using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>One reward of a level: locked, ready to be taken, or taken.</summary>
public sealed class BattleSeasonRewardIconView : DIBehaviour
{
    public RewardFace? face;

    /// <summary>Around the reward that is looked at.</summary>
    public Image? active_border_image;

    /// <summary>There while the reward can be taken, with the button that takes it.</summary>
    public SceneObject? complete_item_view;

    public SceneObject? lock_icon, taken_icon;

    /// <summary>What the button says.</summary>
    public Label? reward_name_txt;

    /// <summary>Darker while it is locked, paler once it is taken.</summary>
    public CanvasGroup? content;

    public float lockedAlpha = 0.62f, takenAlpha = 0.35f;

    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly IPlayerDataService player_data_service = null!;
    [Inject] private readonly IapProductsSettings products_data = null!;

    private BattleSeasonItem.BattleSeasonRewardInfo? reward_info;

    /// <summary>What the case brought that was taken last.</summary>
    private CaseDrop? drop;

    public void ShowItem(BattleSeasonItem.BattleSeasonRewardInfo info)
    {
        reward_info = info;
        active_border_image?.Owner.SetActive(false);
        face?.Show(info.reward_pack_info);
        ShowState();
    }

    /// <summary>Shows the reward large.</summary>
    public void OnClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Owner.GetInParents<BattleSeasonItem>()?.Choose(this);
    }

    /// <summary>For the button of a reward that is ready.</summary>
    public void StartTakingReward()
    {
        if (reward_info is not { reward_pack_info.IsNone: false } info || !IsReady(info))
            return;
        UISoundType.DefaultButtonClick.Play();
        if (info.Item is { } item && Belongings.IsDuplicate(item))
        {
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SellExistItemDialog, ViewCreationOptions.NoShroud, info));
            return;
        }
        if (!TakeReward())
            return;
        UISoundType.BattleSeasonRewardGet.Play();
        ShowState();
        if (info.reward_pack_info.Money is not MoneyType.None and var money)
            MoneyFlight.Start(money, info.reward_pack_info.count, Transform);
        else if (drop is not null)
            CaseOpeningData.OfSeason(drop).Show(hidesDialogs: true);
        else if (info.Item is { } thing)
            Dispatch(NotificationType.StartFlyItem, new NotificationParams(new object[] { thing.id, info.reward_pack_info.count }));
    }

    /// <returns>False when there is nothing to take, or no longer.</returns>
    public bool TakeReward()
    {
        if (reward_info is not { reward_pack_info.IsNone: false } info)
            return false;
        var pack = info.reward_pack_info;
        drop = null;
        return SeasonRewards.TryTake(player_data_service, info, () =>
        {
            if (DBManager.chestTable.GetRecordByItemId(info.Item?.id ?? 0) is { } box)
                drop = CaseDraw.Settle(box, products_data, pack.count);
            else
                Belongings.Give(pack);
        });
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnGetNewBattleSeasonLevel, (_, _) => ShowState());
        Subscribe(NotificationType.OnGetBattleSeasonVip, (_, _) => ShowState());
        Subscribe(NotificationType.CompleteSellingBattleSeasonExistItem, (_, _) => ShowState());
    }

    private bool IsReady(BattleSeasonItem.BattleSeasonRewardInfo info) =>
        SeasonRewards.IsOpen(info.level, info.is_vip) && !SeasonRewards.IsTaken(player_data_service, info.level, info.position);

    private void ShowState()
    {
        if (reward_info is not { } info)
            return;
        var isOpen = SeasonRewards.IsOpen(info.level, info.is_vip);
        var isTaken = SeasonRewards.IsTaken(player_data_service, info.level, info.position);
        lock_icon?.SetActive(!isOpen && !isTaken);
        taken_icon?.SetActive(isTaken);
        complete_item_view?.SetActive(isOpen && !isTaken);
        reward_name_txt.Write(locale_service.GetString(info.Item is { ItemType: DBItemType.Chest } ? "ids_unlock_case" : "ids_season_take"));
        content?.Alpha = isTaken ? takenAlpha : isOpen ? 1 : lockedAlpha;
    }
}
