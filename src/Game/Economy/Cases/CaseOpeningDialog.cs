using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>
/// A case and what it may hold, its unlocking, and the film that tells what it brought: the case opens, a strip of cards slows down on the
/// drawn one, and the thing is there. All is booked at the unlock.
/// </summary>
public sealed class CaseOpeningDialog : BaseViewController
{
    /// <summary>Seconds: a case that opens by itself waits, and the strip's last card is looked at in silence.</summary>
    private const float WaitSeconds = 0.3f, SilentSeconds = 0.5f;

    private const int CardsOnStrip = 11;

    public CaseCameraController? caseCameraPrefab;

    // The three states.
    public SceneObject? caseOpeningInfo, caseOpeningGotcha, caseOpeningResults;

    public Label? caseName, tip_txt, discardPriceText;
    public SceneObject? tipsContent, backButton, takeButton, discardButton;
    public Image? discardPriceIcon;

    /// <summary>Covers all for a moment when the thing appears.</summary>
    public Image? blurImage;

    /// <summary>The strip's ground by the kind of case.</summary>
    public SceneObject? adRouletteBackgrounds, rarityRouletteBackgrounds, premiumRouletteBackgrounds;

    public CaseUnlock? unlock;
    public CaseContents? contents;
    public CaseInfoWidget? caseInfoWidget;
    public CaseItemView? result;

    /// <summary>Bursts around the thing that came out.</summary>
    public SceneObject? openingEffect;

    public ListRoulette? roulette;

    /// <summary>Cards that roll by at least.</summary>
    public int scrollMinCount = 10;

    public Curve scrollSpeedCurve = Curve.Linear;

    [Inject] private readonly IapProductsSettings productsData = null!;

    private CaseOpeningData? opening;
    private CaseCameraController? stage;
    private CaseDrop? drop;
    private bool isClosing;

    /// <param name="data">See <see cref="CaseOpeningData"/>.</param>
    public override void InitWithData(object? data)
    {
        if (CaseOpeningData.Read(data) is not { } asked || DBManager.chestTable.GetRecordById<ChestRecord>(asked.CaseId) is not { item: { } item } box)
            return;
        opening = asked;
        SetUpStage(box, item.ItemRarity);
        caseName.Write(LocaleService.Current!.GetItemName(item));
        caseName?.Color = RarityColors.Instance.GetColorByType(item.ItemRarity);
        tip_txt.Write(LocaleService.Current.GetString(asked.IsFromSeason ? "ids_battlepass_case_tip" : "ids_case_tip"));
        tipsContent.SafeSetActive(!asked.ShowsUnlock);
        unlock.SafeGetSceneObject().SafeSetActive(asked.ShowsUnlock);
        adRouletteBackgrounds.SafeSetActive(box.ChestType == ChestType.AdChest);
        rarityRouletteBackgrounds.SafeSetActive(box.ChestType == ChestType.RarityChest);
        premiumRouletteBackgrounds.SafeSetActive(box.ChestType == ChestType.PremiumChest);
        unlock?.Init(box);
        contents?.Show(box);
        Enter(caseOpeningInfo);
        if (!asked.OpensAtOnce)
            return;
        drop = asked.Drop ?? CaseDraw.Settle(box, productsData);
        Enter(null);
        StartRoutine(OpenByItself());
    }

    /// <summary>Closes the dialog. The gold for a duplicate belongs to the player already, and now flies into the counter.</summary>
    public void OnDiscardClick() => OnCloseClick();

    public void OnCloseClick()
    {
        if (isClosing)
            return;
        isClosing = true;
        Dispatch(NotificationType.OnCaseClose, new NotificationParams());
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ResetPlayerSkin);
        Dispatch(NotificationType.ShowAllScreens);
        Dispatch(NotificationType.ShowAllWidgets);
        Dispatch(NotificationType.ShowAllDialogs);
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.LobbyCamera));
        // Money has its own flights.
        if (drop is { IsDuplicate: false, Item: { Money: MoneyType.None } item })
            Dispatch(NotificationType.StartFlyItem, new NotificationParams(new object[] { item.id, drop.Entry.count }));
        CloseItself(instant: true);
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.CaseOpeningDialog, false));
    }

    public override void OnShroudClicked() { }

    /// <summary>Can't be used during the film, nor on the lobby's first walk.</summary>
    public override void OnEscape()
    {
        if (backButton is { IsActiveInHierarchy: true })
            OnCloseClick();
        else
            OnEnter();
    }

    /// <summary>Takes what the case held. On the lobby's first walk the button itself is awaited.</summary>
    public override void OnEnter()
    {
        if (caseOpeningResults is { IsActive: true } && UserDBManager.user.Current.isMetaTutorialFinished)
            OnCloseClick();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        caseInfoWidget.SafeGetSceneObject().SafeSetActive(false);
        Dispatch(NotificationType.DisableAllLobbyCameras);
        Subscribe(NotificationType.OnCaseOpeningAnimationEnd, (_, _) => StartStrip());
        Subscribe(NotificationType.ShowView, (_, sent) => OnViewShown((sent as ShowViewNotificationParams)?.ViewName));
        Subscribe(NotificationType.CloseView, (_, sent) =>
        {
            if (sent is CloseViewNotificationParams { ViewName: ViewName.CaseInspectDialog } && drop is null)
                caseOpeningInfo.SafeSetActive(true);
        });
        backButton.SafeSetActive(UserDBManager.user.Current.isMetaTutorialFinished);
        unlock?.Unlocked += OnUnlocked;
    }

    protected override void OnDestroy()
    {
        if (stage.Exists())
            stage.Owner.Destroy();
        base.OnDestroy();
    }

    private void OnViewShown(ViewName? view)
    {
        if (view == ViewName.CaseInspectDialog)
            caseOpeningInfo.SafeSetActive(false);
        else if (view == ViewName.TeamLobbyScreen)
            OnCloseClick();
    }

    private void SetUpStage(ChestRecord box, ItemRarity rarity)
    {
        blurImage?.Color = blurImage.Color.WithAlpha(0);
        if (World.Find<CaseCameraController>() is { } left)
            left.Owner.Destroy();
        stage = caseCameraPrefab?.Copy();
        stage?.SetCaseRarity(rarity);
        stage?.SetActiveBlur(false);
        stage?.SetActiveRarity(true);
        if (World.Content.Load<SceneObject>($"{ChestTable.CaseObjectDirectory}/{box.chestPrefab}") is { } model)
            stage?.SpawnCase(model);
    }

    /// <param name="state">Null while the case opens: nothing but its name is left.</param>
    private void Enter(SceneObject? state)
    {
        foreach (var group in (SceneObject?[])[caseOpeningInfo, caseOpeningGotcha, caseOpeningResults])
            group.SafeSetActive(group == state);
        caseName.SafeGetSceneObject().SafeSetActive(state != caseOpeningResults);
    }

    private IEnumerator OpenByItself()
    {
        stage?.SetCasePositionToMiddle();
        yield return Wait.Seconds(WaitSeconds);
        stage?.ResetCasePosition();
        BeginFilm();
    }

    private void OnUnlocked(CaseDrop brought)
    {
        drop = brought;
        BeginFilm();
    }

    private void BeginFilm()
    {
        (LobbyTipsWidget.tipType, LobbyTipsWidget.showTips) = (TipType.OpenChest, true);
        UISoundType.CaseUnlock.Play();
        stage?.StartCaseCameraAnimation();
        Enter(null);
    }

    /// <summary>The prize and some others: all of a long list would roll for too long. The greater its weight, the likelier a card is among them.</summary>
    private static List<CaseListItem> PickForStrip(List<CaseListItem> cards, int prize) =>
        [.. cards.OrderByDescending(card => card.chestItem?.itemId == prize ? 2 : MathF.Pow(URandom.visual.value, 1 / MathF.Max(0.1f, card.chestItem?.rouletteWeight ?? 0))).Take(CardsOnStrip)];

    private void StartStrip()
    {
        if (drop is null || roulette is null || contents is null || caseOpeningGotcha is { IsActive: true })
            return;
        Enter(caseOpeningGotcha);
        roulette.Fill(PickForStrip(contents.Cards, drop.Item.id));
        var target = roulette.items.Find(card => card.Get<CaseListItem>()?.chestItem?.itemId == drop.Item.id)!;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"Drop item '{drop.Item.name} | ID: {drop.Item.id}': Index '{roulette.items.IndexOf(target)}'"));
        roulette.stopOnItemId = drop.Item.id;
        roulette.tickSound = GameSoundsData.Instance.caseItemRoulette;
        roulette.OnAnimationComplete = card => StartRoutine(Reveal(card));
        roulette.RandomizeMapList();
        roulette.StartRoutine(roulette.ScrollToItemAnimation(scrollMinCount, roulette.items.IndexOf(target), scrollSpeedCurve));
    }

    private IEnumerator Reveal(SceneObject card)
    {
        card.Transform.MoveToFront();
        card.Transform.TweenScale(card.Transform.LocalScale * 1.2f, SilentSeconds / 2, Ease.OutBack);
        card.Transform.TweenLocalX(0, SilentSeconds / 2);
        yield return Wait.Seconds(SilentSeconds);
        ShowCaseOpeningResults(drop!);
    }

    private void ShowCaseOpeningResults(CaseDrop brought)
    {
        Enter(caseOpeningResults);
        Dispatch(NotificationType.OnCaseOpen, new NotificationParams(brought.Item.id));
        UISoundType.CaseShowItem.Play();
        stage?.SetActiveRarity(false);
        stage?.SetActiveBlur(true);
        result?.Show(brought.Item, opening is { ShownCount: > 0 and var count } ? count : brought.Entry.count);
        if (result?.Stage?.Container?.Parent is { } place)
            openingEffect?.Copy(place).Transform.LocalPosition = default;
        blurImage?.Color = blurImage.Color.WithAlpha(1);
        blurImage?.TweenAlpha(0, 0.3f);
        takeButton.SafeSetActive(!brought.IsDuplicate);
        discardButton.SafeSetActive(brought.IsDuplicate);
        discardPriceText.Write(brought.Gold.ToString(CultureInfo.InvariantCulture));
        discardPriceText?.Color = ResourcesConfigs.Instance.GetColorByType(MoneyType.HardCurrency);
        discardPriceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType(MoneyType.HardCurrency);
        Dispatch(NotificationType.OnItemDropedfromCase, new NotificationParams(new object[] { brought.CaseId, brought.Item.id }));
    }
}
