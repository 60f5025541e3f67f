using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What a won match brings, on one page: a case, a card to choose, and then the pay, which leads back to the lobby.</summary>
public sealed class RewardScreen : BaseViewController
{
    /// <summary>Reference pixels that case and cards move up to make room for the pay.</summary>
    private const float RoomForPay = 270;

    public RewardItem? rewardItemPrefab;
    public SceneObject? rewardsContainer;
    public SceneObject? doubleRewardsContainer;
    public SceneObject? subscribeRewardsContainer;

    // The three ways to be paid.
    public SceneObject? rewardPanel;
    public SceneObject? doubleRewardPanel;
    public SceneObject? subscribeRewardPanel;

    /// <summary>Tells a player who isn't VIP what VIP pays from the next win on.</summary>
    public SceneObject? subscribeFreePanel;

    public Label? subscribeButtonText;

    /// <summary>What the player's league adds to each of the first two, where it adds something.</summary>
    public List<LeagueInfoUI> leagueBonus = [];

    // The three steps. Each stays in sight when the next one comes.
    public SceneObject? bonusCaseGroup;
    public SceneObject? bonusRewardGroup;
    public SceneObject? mainRewardGroup;

    /// <summary>Holds the first two.</summary>
    public RectTransform? gains;

    public WINBonusCaseContainer? bonusCaseContainer;
    public WINBonusRewardContainer? bonusRewardsContainer;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IAdvertisementService advertisementService = null!;
    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly GameSettings gameSettings = null!;

    private MatchReward? reward;

    private bool isItemDrop;
    private double nextLookForAd;

    private static UserRecord User => UserDBManager.user.Current;

    /// <summary>
    /// Whether to ask for an opinion: after every so many wins until the player has given one, if the publisher has a page for it.
    /// </summary>
    private bool IsTimeToRate
    {
        get
        {
            var every = gameSettings.OpenRateGameDialogAfterWin;
            return PublisherSettings.Instance.StoreAddress is not null && User is { isRateGame: false, isShowRateDialog: true }
                && every != 0 && User.totalWinsCount % every == 0;
        }
    }

    /// <param name="data">The <see cref="MatchReward"/>, whose plain part is paid.</param>
    public override void InitWithData(object? data)
    {
        if (data is not MatchReward due)
            return;
        reward = due;
        Fill(rewardsContainer, due.Plain);
        Fill(doubleRewardsContainer, due.Double);
        foreach (var league in leagueBonus)
        {
            league.Owner.SetActive(due.League.Any());
            league.SetLeague(LeaguesSettings.Instance.GetLeague(User.playerLigue), drawBetween: false);
            league.Transform.MoveToFront();
        }
        Fill(subscribeRewardsContainer, due.Vip);
        subscribeFreePanel?.SetActive(!User.vipStatus);
        rewardPanel?.SetActive(!User.vipStatus);
        doubleRewardPanel?.SetActive(false);
        var vip = storeService.GetProductInfo(productsData.vipSubscription.ProductID);
        subscribeRewardPanel?.SetActive(User.vipStatus || vip.Available);
        subscribeButtonText.Write(User.vipStatus ? localeService.GetString("ids_take_rewards") : vip.PriceString);
        Subscribe(NotificationType.OnItemDropedfromCase, OnItemDropped);
        Subscribe(NotificationType.CloseView, OnViewClosed);
        mainRewardGroup?.SetActive(false);
        UISoundType.CaseOpen.Play();
        bonusCaseContainer?.Init(due.DroppedCaseId);
        ShowBonusRewards();
    }

    /// <summary>Opens the case. Otherwise it stays among the player's things.</summary>
    public void OnBonusCaseOpen() => bonusCaseContainer?.Shown?.OnClick();

    /// <summary>Takes the pay once it is in sight.</summary>
    public override void OnEnter()
    {
        if (mainRewardGroup is not { IsActive: true } || canvasGroup is { Interactable: false })
            return;
        if (User.vipStatus)
            OnSubscribeRewardsButtonClick();
        else
            OnTakeRewardsButtonClick();
    }

    public void OnTakeRewardsButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (reward is { } due)
            Take(due.Plain.Concat(due.League));
    }

    private void ShowPay()
    {
        UISoundType.ShowRewardScreenPanel.Play();
        mainRewardGroup?.SetActive(true);
        gains?.TweenAnchoredPosition(new Vector2(0, RoomForPay), 0.3f);
    }

    public void OnDoubleRewardsButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        StartBlockingOperation();
        if (!advertisementService.ShowVideoAd(AdvertisementType.DoubleReward, null, OnAdFinished))
            EndBlockingOperation();
    }

    public void OnSubscribeRewardsButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (User.vipStatus)
            ApplyVIPRewards();
        else
            storeService.Offer(productsData.vipSubscription.ProductID, ApplyVIPRewards);
    }

    protected override void OnFrame()
    {
        if (User.vipStatus || Time.RealNow < nextLookForAd)
            return;
        nextLookForAd = Time.RealNow + 1;
        if (doubleRewardPanel is { IsActive: false } && advertisementService.IsVideoAdReady(AdvertisementType.DoubleReward))
            doubleRewardPanel.SetActive(true);
    }

    private void Fill(SceneObject? container, IEnumerable<RewardPack> packs)
    {
        if (rewardItemPrefab is null || container is null)
            return;
        foreach (var pack in packs)
            rewardItemPrefab.Copy(container.Transform).Init(pack);
    }

    private void OnItemDropped(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is not object[] data || data is not [int id, ..] || id != reward?.DroppedCaseId)
            return;
        isItemDrop = true;
        (gameSettings.flyItemId, gameSettings.flyItemCount) = (0, 0);
    }

    private void OnViewClosed(NotificationType type, NotificationParams? sent)
    {
        var closed = (sent as CloseViewNotificationParams)?.ViewName;
        if (closed == ViewName.VIPDialog && User.vipStatus)
            ApplyVIPRewards();
        if (closed == ViewName.CaseOpeningDialog && isItemDrop)
            bonusCaseGroup?.SetActive(false);
    }

    private void ShowBonusRewards()
    {
        bonusRewardGroup?.SetActive(true);
        UISoundType.ShowRewardBonuses.Play();
        var all = WINBonusRewardSetting.Instance;
        bonusRewardsContainer?.OnFirstOpened += ShowPay;
        bonusRewardsContainer?.Init([.. Enumerable.Range(0, all.MaxCount).Select(_ => Scale(all.GetRandomBonusReward))]);
    }

    private RewardPack Scale(RewardPack pack)
    {
        var percent = reward?.BonusPercent ?? 0;
        var count = percent <= 0 ? pack.count : Math.Max(1, (int)MathF.Round(percent * 0.01f * pack.count));
        return pack with { count = (int)((reward?.VipMultiplier ?? 1) * count) };
    }

    private void OnAdFinished(AdvertisementType type, AdvertisementResult result)
    {
        EndBlockingOperation();
        if (reward is not { } due)
            return;
        if (result == AdvertisementResult.FINISHED)
            MainMenu.doubleRewardWatched = true;
        Take(result == AdvertisementResult.FINISHED ? due.Double.Concat(due.League) : due.Plain);
    }

    private void ApplyVIPRewards()
    {
        if (reward is { } due)
            Take(due.Vip);
    }

    private void Take(IEnumerable<RewardPack> packs)
    {
        // The player has watched or paid for it, so pay it even if the screen is gone.
        if (reward is null || !reward.TryTake(packs) || !this.Exists())
            return;
        // Show the unopened cards while the lobby loads.
        bonusRewardsContainer?.OnOpenOthers();
        if (canvasGroup is not null)
            canvasGroup.Interactable = false;
        StartRoutine(Leave());
    }

    /// <summary>Leaves for the lobby. If it is time, asks the player for an opinion first.</summary>
    private IEnumerator Leave()
    {
        if (IsTimeToRate)
        {
            yield return Wait.Seconds(0.3f);
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.RateGameDialog, ViewCreationOptions.NoShroud));
            while (_dialogsService.IsAnyOpen(static view => view is RateGameDialog or AlertDialog))
                yield return null;
        }
        netService.LeaveRoom();
    }
}
