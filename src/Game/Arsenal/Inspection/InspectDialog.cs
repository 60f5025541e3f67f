using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>
/// Shows one thing from all sides: turning before the camera, a weapon also in first person on the range and in the hands of the player's
/// fighter, clothes on the fighter. The lobby draws the thing; this dialog tells about it and offers what can be done with it.
/// </summary>
public sealed partial class InspectDialog : BaseViewController
{
    public LobbyFirstPersonMonitor? lobbyFirstPersonMonitor;
    public CustomizePanel? customizePanel;
    public StatTracksPanel? statTrackPanel;

    /// <summary>The three views of a weapon.</summary>
    public ToggleSubMenu? toggleSubMenu;

    /// <summary>Areas on which a finger turns the thing, or the fighter.</summary>
    public SceneObject? orbitArea, pinupArea;

    /// <summary>What only guns have on the range.</summary>
    public SceneObject? inspectButton, aimtButton;

    public SceneObject? prevItemButton, nextItemButton;

    /// <summary>Flash when the view changes.</summary>
    public List<ClickHighlight> navigationButtons = [];

    /// <summary>What makes room for an open panel.</summary>
    public SceneObject[] hiddenByPanel = [];

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private int[] allItemsId = [];
    private int currentItemId;
    private ItemRecord? itemRecord;
    private WeaponUpgradeRecord? weaponUpgradeRecord;
    private State currentState;
    private bool isPanelOpen, hasLeft;

    public enum State
    {
        Orbit = 0,
        Range = 1,
        Pinup = 2,
    }

    private SkinRecord? Clothes => DBManager.skinTable.GetRecordByItemId(currentItemId);

    /// <param name="data">The item's id, and those of the list that it stands in.</param>
    public override void InitWithData(object? data)
    {
        if (data is object[] and [int id, int[] list])
            (currentItemId, allItemsId) = (id, list);
        if (DBManager.itemTable.GetRecordById<ItemRecord>(currentItemId) is not { } item)
            return;
        itemRecord = item;
        var weapon = DBManager.weaponUpgradeTable.GetRecordByItemId(currentItemId)?.weaponRecord;
        weaponUpgradeRecord = weapon is null ? null : UserDBManager.userInventory.GetCurrentWeaponUpgradeRecord(weapon.id) ?? DBManager.weaponUpgradeTable.GetBaseWeaponUpgradeRecord(weapon.id);
        ShowNeighbours(true);
        ForgetThatItIsNew(item);
        Describe(item);
        DrawOffer(item);
        StartRoutine(LoadSkins());
    }

    public void OnOrbitButtonClick() => Enter(State.Orbit);

    public void OnFirstPersonButtonClick() => Enter(State.Range);

    public void OnPinUpButtonClick() => Enter(State.Pinup);

    public void OnGoToPrevItem() => GoTo(Neighbour(-1));

    public void OnGoToNextItem() => GoTo(Neighbour(1));

    public void OnCustomizeButtonClick()
    {
        if (weaponUpgradeRecord is not { } weapon)
            return;
        UISoundType.DefaultButtonClick.Play();
        toggleSubMenu?.ActivateToggleItemByIndex((int)State.Range, true);
        customizePanel?.Open(weapon);
    }

    public void OnStatTrackClick()
    {
        UISoundType.DefaultButtonClick.Play();
        toggleSubMenu?.ActivateToggleItemByIndex((int)State.Range, true);
        statTrackPanel?.Open(currentItemId);
    }

    public void OnUpgradeClick()
    {
        if (itemRecord is not { } item)
            return;
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.HideAllScreens);
        Dispatch(NotificationType.HideAllWidgets);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.UpgradeDialog, ViewCreationOptions.NoShroud,
            new object[] { weaponUpgradeRecord?.weaponRecord?.idItem ?? item.id, new object[] { currentItemId, allItemsId } }));
        hasLeft = true;
        CloseItself(instant: true);
    }

    public void OnBackClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Leave();
        CloseItself(instant: true);
    }

    public override void OnShroudClicked() => OnBackClick();

    public override void OnEscape()
    {
        if (customizePanel is { IsOpen: true })
            customizePanel.Close();
        else if (statTrackPanel is { IsOpen: true })
            statTrackPanel.Close();
        else
            OnBackClick();
    }

    /// <summary>Tries an accessory on the weapon in the player's hands.</summary>
    public void UpdateModelByType(WeaponAccessoriesType type, int accesId) => lobbyFirstPersonMonitor?.UpdateModelByType(type, accesId);

    /// <summary>Shows the accessories that the player has equipped again.</summary>
    public void ResetAccesories() => lobbyFirstPersonMonitor?.ResetAccesories();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        GiveWayToParty(OnBackClick);
        // A new item that the player is looking at needs no mark any more.
        Subscribe(NotificationType.NewItemsChanged, (_, _) =>
        {
            if (itemRecord is { } item)
                ForgetThatItIsNew(item);
        });
        Subscribe(NotificationType.SetCustomizePanelState, (_, data) =>
        {
            if (data is SetCustomizePanelStateParams { State: var state })
                FollowPanel(state);
        });
        Subscribe(NotificationType.ChangeViewWeaponSkin, (_, data) =>
        {
            if (data?.GetData is object[] and [int weapon, int skin] && weapon == weaponUpgradeRecord?.idWeapon)
                ShowPaint(DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(skin));
        });
    }

    /// <summary>Also runs when something else closes the dialog, as the menu does for another screen.</summary>
    protected override void onClosedInternal()
    {
        base.onClosedInternal();
        if (!hasLeft && SceneIds.IsInLobby)
            Leave();
    }

    /// <summary>Brings back all that the card has hidden.</summary>
    private void Leave()
    {
        hasLeft = true;
        if (customizePanel is { IsOpen: true })
            customizePanel.CloseImmidiate();
        statTrackPanel?.Close();
        Dispatch(NotificationType.RemoveWeaponInFirstPersonMainMenu);
        Dispatch(NotificationType.ClearWeaponInOrbit);
        Dispatch(NotificationType.ShowAllScreens);
        Dispatch(NotificationType.ShowAllWidgets);
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.LobbyCamera));
        Dispatch(NotificationType.ResetPlayerSkin);
        // The card of a weapon is that of its highest level, which the player may have bought meanwhile.
        Dispatch(NotificationType.ArsenalScrollToItem, new NotificationParams(weaponUpgradeRecord?.idItem ?? currentItemId));
    }

    private void Enter(State state)
    {
        UISoundType.DefaultButtonClick.Play();
        currentState = state;
        Show(resetsTurn: true);
        // A paint that was only tried on comes off again.
        if (weaponUpgradeRecord?.weaponRecord is { } weapon)
            ShowPaint(ItemLook.PaintOf(weapon));
        foreach (var button in navigationButtons)
            button.OnHighlightClick();
        if (state == State.Orbit)
            StartRoutine(LoadSkins());
        else
            customizePanel?.ClearSkinItems();
        customizePanel?.SetActiveApplyButtonObject(false);
    }

    /// <summary>Lists the paints after the thing itself has appeared.</summary>
    private IEnumerator LoadSkins()
    {
        yield return Wait.FixedStep;
        if (currentState == State.Orbit && weaponUpgradeRecord is { } weapon)
            customizePanel?.LoadSkins(weapon);
    }

    private void FollowPanel(CustomizePanel.State state)
    {
        isPanelOpen = state != CustomizePanel.State.None;
        ShowNeighbours(!isPanelOpen);
        foreach (var thing in hiddenByPanel)
            thing.SetActive(!isPanelOpen);
        // A paint is seen best on the weapon that turns.
        orbitArea.SafeSetActive(state == CustomizePanel.State.WeaponSkins);
        lobbyFirstPersonMonitor.SafeGetSceneObject().SafeSetActive(state is not (CustomizePanel.State.Charms or CustomizePanel.State.WeaponSkins));
        ShowRangeButtons();
    }

    private void ShowNeighbours(bool isShown)
    {
        prevItemButton.SafeSetActive(isShown && Neighbour(-1) is not null);
        nextItemButton.SafeSetActive(isShown && Neighbour(1) is not null);
    }

    private void ShowRangeButtons()
    {
        var isGun = !isPanelOpen && weaponUpgradeRecord?.weaponRecord?.WeaponClass is not (null or WeaponClass.Knife);
        inspectButton.SafeSetActive(isGun);
        aimtButton.SafeSetActive(isGun);
    }

    /// <summary>The next one of the list that may be seen; null at its end.</summary>
    private int? Neighbour(int way)
    {
        for (var i = Array.IndexOf(allItemsId, currentItemId) + way; i >= 0 && i < allItemsId.Length; i += way)
            if (DBManager.itemTable.GetRecordById<ItemRecord>(allItemsId[i]) is { isHidden: false })
                return allItemsId[i];
        return null;
    }

    private void GoTo(int? item)
    {
        if (item is not { } next)
            return;
        UISoundType.InspectArsenalItem.Play();
        lobbyFirstPersonMonitor?.DisableAim();
        customizePanel?.ClearSkinItems();
        customizePanel?.SetActiveApplyButtonObject(false);
        InitWithData(new object[] { next, allItemsId });
        Show(resetsTurn: false);
    }
}
