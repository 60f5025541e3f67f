using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The menu of the lobby: one tab for each section. Opens the first one by itself.</summary>
public sealed class MainMenuWidget : BaseViewController
{
    private const float SecondsToFirstTab = 0.1f;
    private const float MusicTransition = 1;

    /// <summary>Of the mark's way to another tab, in seconds.</summary>
    public float _fadeDuration = 0.5f;

    /// <summary>Marks the chosen tab.</summary>
    public Image? _hoverImage;

    public List<MainMenuWidgetData> ItemsData = [];

    [Inject] private readonly IDelayedCallService _delayedCallService = null!;
    [Inject] private readonly IPlayerDataService _playerDataService = null!;

    private IDialogController? openScreen;
    private MenuPanelItem? chosen;

    /// <summary>The chosen tab's.</summary>
    public ViewName? OpenView => chosen.Exists() ? chosen.ViewName : null;

    /// <summary>Chooses a tab: closes all screens and opens its own.</summary>
    /// <param name="panelItem">The tab's button.</param>
    /// <param name="instant">Without motion, sound or another tune.</param>
    public void OnClickAction(MenuPanelItem panelItem, bool instant)
    {
        chosen = panelItem;
        EnableAllButtons(instant);
        panelItem.DisableButton(_fadeDuration, instant);
        TabMark.Move(_hoverImage, panelItem, instant ? 0 : _fadeDuration);
        if (!instant)
            PlaySounds(panelItem.MenuTabType);
        ShowMoney(panelItem.ShowTopLobbyWidget);
        CloseAllScreens();
        Open(panelItem.ViewName);
        // Tab begins in what has opened rather than going on along the menu.
        World.Module<PointerModule>().Focus(null);
    }

    public void EnableAllButtons(bool instant)
    {
        foreach (var row in ItemsData)
            row.Item?.EnableButton(_fadeDuration, instant);
    }

    /// <summary>Opens a screen without a tab over the chosen one's. While it is there, every tab leads away from it.</summary>
    public void OpenOverTab(ViewName view)
    {
        if (_dialogsService.GetOpenedDialogByName(view) is not null)
            return;
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(view));
        if (_dialogsService.GetOpenedDialogByName(view) is not { } opened)
            return;
        CoverTab(true);
        World.Module<PointerModule>().Focus((opened as BaseViewController)?.Owner);
        opened.onClosed += _ =>
        {
            if (this.Exists())
                CoverTab(false);
        };
    }

    public MenuPanelItem? GetMainMenuPanelItemByTab(MainMenuTab tab) => ItemsData.Find(row => row.MainMenuTab == tab)?.Item;

    public void SetNotify(ViewName view, bool isActive) => ItemsData.Find(row => row.ViewName == view)?.Item?.NotifyIconShow(isActive);

    public void CloseAllScreens()
    {
        StopWatchingScreen();
        Dispatch(NotificationType.CloseAllScreens);
        // A dialog that lay in place of the menu can't bring it back any more.
        Dispatch(NotificationType.ShowAllWidgets);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var row in ItemsData)
        {
            if (row.Item is not { } item)
                continue;
            (item.ViewName, item.ShowTopLobbyWidget, item.MenuTabType) = (row.ViewName, row.ShowTopLobbyWidget, row.MainMenuTab);
            item.OnClickAction = OnClickAction;
            // The mark for new items in the arsenal stays until the player has looked at them there.
            if (row.MainMenuTab != MainMenuTab.Arsenal)
                item.NotifyIconShow(false);
        }
        _delayedCallService.DelayedCall(SecondsToFirstTab, OpenFirst, checkNull: true);
        Subscribe(NotificationType.ChangeTabOnMenuWidget, ChangeTab);
        Subscribe(NotificationType.NewItemsChanged, OnCheckNewItems);
        Subscribe(NotificationType.ClickMainMenuTab, OnClickMainMenuTab);
        Subscribe(NotificationType.ShowNewAlertOnMainMenuItem, OnShowNewAlertOnMenuItem);
        MarkNewItems();
        if (UserDBManager.user.Current.is_new_season_level || SeasonRewards.IsAnyWaiting(_playerDataService))
            SetNotify(ViewName.BattleSeasonScreen, true);
    }

    protected override void OnDestroy()
    {
        StopWatchingScreen();
        base.OnDestroy();
    }

    private static ViewName? WhereToFind(DBItemType type) => type switch
    {
        DBItemType.WeaponUpgrade or DBItemType.Armor or DBItemType.Consumable or DBItemType.Skin => ViewName.ArsenalScreen,
        DBItemType.Chest => ViewName.StorageScreen,
        _ => null,
    };

    private void CoverTab(bool isCovered)
    {
        if (!chosen.Exists())
            return;
        if (isCovered)
            chosen.EnableButton(_fadeDuration, false);
        else
            chosen.DisableButton(_fadeDuration, false);
        _hoverImage?.Owner.SetActive(!isCovered);
    }

    private void OpenFirst()
    {
        if (ItemsData is [{ Item: { } first }, ..])
            OnClickAction(first, true);
    }

    private void PlaySounds(MainMenuTab tab)
    {
        UISoundType.LobbyLeftMenuDefault.Play();
        // The sounds of the tabs lie in their order.
        (UISoundType.LobbyMainMode + (int)tab).Play();
        var music = tab == MainMenuTab.Missions ? UIMusicType.LobbyMissionsMusic : UIMusicType.LobbyDefaultMusic;
        Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(music, MusicTransition));
    }

    private void ShowMoney(bool isShown)
    {
        var isOpen = _dialogsService.GetOpenedDialogByName(ViewName.TopMainMenuWidget) is not null;
        if (isShown && !isOpen)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TopMainMenuWidget));
        else if (!isShown && isOpen)
            Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.TopMainMenuWidget, true));
    }

    private void Open(ViewName view, object? data = null)
    {
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(view, data: data));
        if (view == ItemsData[0].ViewName || _dialogsService.GetOpenedDialogByName(view) is not { } opened)
            return;
        openScreen = opened;
        opened.onClosed += ReturnToFirst;
    }

    /// <summary>A screen that closes itself leaves nothing behind it, so the way leads back to the lobby.</summary>
    private void ReturnToFirst(IDialogController closed)
    {
        StopWatchingScreen();
        if (this.Exists() && Owner.IsActiveInHierarchy && SceneIds.IsInLobby && ItemsData[0].Item is { } first)
            OnClickAction(first, false);
    }

    private void StopWatchingScreen()
    {
        if (openScreen is not null)
            openScreen.onClosed -= ReturnToFirst;
        openScreen = null;
    }

    private void ChangeTab(NotificationType type, NotificationParams? notificationParams)
    {
        if (notificationParams?.GetData is not object[] { Length: >= 1 } data
            || ItemsData.Find(row => row.ViewName == (ViewName)Convert.ToInt32(data[0]))?.Item is not { } item)
            return;
        item.OnButtonClick();
        CloseAllScreens();
        Open(item.ViewName, data.ElementAtOrDefault(1));
    }

    private void OnClickMainMenuTab(NotificationType type, NotificationParams? notificationParams)
    {
        var tab = notificationParams?.GetData is { } data ? (MainMenuTab)Convert.ToInt32(data) : MainMenuTab.Lobby;
        if (GetMainMenuPanelItemByTab(tab) is { } item)
            OnClickAction(item, false);
    }

    private void OnShowNewAlertOnMenuItem(NotificationType type, NotificationParams? notificationParams)
    {
        if (notificationParams?.GetData is object[] { Length: >= 2 } data)
            SetNotify((ViewName)Convert.ToInt32(data[0]), (bool)data[1]);
    }

    private void OnCheckNewItems(NotificationType type, NotificationParams? notificationParams) => MarkNewItems();

    private void MarkNewItems()
    {
        foreach (var view in (ViewName[])[ViewName.ArsenalScreen, ViewName.StorageScreen])
            SetNotify(view, false);
        foreach (var id in UserDBManager.user.Current.NewUnlockedItems)
            if (DBManager.itemTable.GetRecordById<ItemRecord>(id) is { } item && WhereToFind(item.ItemType) is { } view)
                SetNotify(view, true);
    }
}
