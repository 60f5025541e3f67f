using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Friends;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The lobby's first screen, from which everything begins.</summary>
public sealed class LobbyScreen : BaseViewController
{
    /// <summary>Opacity from which on things can be touched.</summary>
    private const float MostlyThere = 0.9f;

    public LobbyMatchSearchPanel? match_search_panel;

    /// <summary>Gives way to the side panel while that is open.</summary>
    public List<CanvasGroup> _baseContent = [];

    /// <summary>Friends and chat.</summary>
    public PlayerProfile? sidePanel;

    /// <summary>Hidden for a player who is VIP.</summary>
    public SceneObject? vipButton;

    /// <summary>Marks the way to the party that the player belongs to.</summary>
    public SceneObject? inParty;

    /// <summary>Number of the party's members, the player included.</summary>
    public Label? partySize;

    [Inject] private readonly INetService net_service = null!;
    [Inject] private readonly IMatchLauncherService match_launcher_service = null!;
    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly IStoreService store_service = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IChatService chat_service = null!;
    [Inject] private readonly IFriendService friends = null!;

    /// <summary>The player is on to something else than this screen: nothing opens or begins here by itself.</summary>
    public bool IsPlayerBusy => FrontLayer.IsTaken || sidePanel is { IsInSight: true } || parties.IsAsking || friends.IsAsking || _dialogsService.IsAnyOpen(
        static view => view is BaseViewController { ViewType: ViewType.Screen or ViewType.Dialog, ViewName: not ViewName.LobbyScreen } or NotificationDialog { IsAsking: true });

    public void OnPlayButtonClick()
    {
        // The owner starts the match for the party: a member who searched alone would be missing then. But members go by themselves into a
        // match that runs. Without a server each plays for himself.
        if (parties.Current is { } party && !net_service.HasWayBack && !chat_service.HasLostServer && (party is { IsShared: true, InGame: true } || !party.IsOwner))
        {
            if (party.InGame)
                friends.JoinPartyGame();
            else
                Open(ViewName.TeamLobbyScreen);
            return;
        }
        StartSearch();
        net_service.IsUndisturbed = true;
    }

    public void StartSearch()
    {
        UISoundType.PlayButton.Play();
        UISoundType.StartSearchMatch.Play();
        match_launcher_service.StartSearchDeathMatch();
        match_search_panel?.Show();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SearchingMatchWidget));
    }

    public void OnZombiesClick() => Open(ViewName.MissionsDialog);

    /// <summary>To try the player's own weapons.</summary>
    public void OnRangeClick()
    {
        UISoundType.DefaultButtonClick.Play();
        StopSearch();
        RangeVisit.Begin();
    }

    public void OnAdCaseButtonClick() => OpenCase(LobbyCase.Free);

    public void OnCaseButtonClick() => OpenCase(LobbyCase.Rare);

    public void OnPremiumCaseButtonClick()
    {
        if (store_service.GetProductInfo(ChestsData.Instance.premiumChest.ProductID).Available)
            OpenCase(LobbyCase.Premium);
    }

    public void OnVIPButtonClick()
    {
        UISoundType.ClosePlayerProfile.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.VIPDialog));
    }

    public void OnDailyRewardsClick()
    {
        // A player who is here at midnight gets the new day's reward.
        var isNewDay = DailyRewardsSetting.Instance.TryBeginDay(DateTime.UtcNow);
        Open(ViewName.DailyRewardsDialog, DailyRewardsDialog.DataOfToday(isTaken: !isNewDay));
    }

    public void OnLeaderboardClick()
    {
        Open(ViewName.LeaderboardDialog);
        Owner.GetInChildren<LocalLeaderboardInfo>()?.DisableGlow();
    }

    public void OnOpenSpinWheel() => Open(ViewName.SpinWheelDialog, 0);

    /// <summary>Opens the party's screen, and a party if there is none.</summary>
    public void OnTeamLobbyClick()
    {
        parties.Open(null, null);
        if (parties.Current is not null)
            Open(ViewName.TeamLobbyScreen);
        else
            Tell("ids_alert_check_internet_label", "ids_alert_check_internet_text");
    }

    public void OnBattleSeasonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ClickMainMenuTab, new NotificationParams(MainMenuTab.Missions));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.LobbyCamera));
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.LoadingScreen, false));
        Subscribe(NotificationType.LobbyScreenStartSearchingMatch, (_, _) => OnPlayButtonClick());
        var sidePanel = new SidePanelFollower(this, MakeRoomForPanel);
        Subscribe(NotificationType.OnPlayerProfileStartOpenClose, sidePanel.OnStart);
        Subscribe(NotificationType.OnPlayerProfileCompleteOpenClose, sidePanel.OnComplete);
        Subscribe(NotificationType.ShowView, (_, sent) =>
        {
            // A match with strangers would take the player away from the party.
            if (sent is not ShowViewNotificationParams { ViewName: ViewName.TeamLobbyScreen })
                return;
            StopSearch();
            // It may have given way a moment ago, when this screen took the place of another like it.
            match_search_panel?.Hide();
        });
        Subscribe(NotificationType.OnOpenStorageCase, (_, data) =>
        {
            if (data?.GetData is int id)
                OpenCase(id);
        });
        Subscribe(NotificationType.OnVIPWasAdded, (_, _) => ShowVipButton());
        Subscribe(NotificationType.OnVIPWasRemoved, (_, _) => ShowVipButton());
        ShowVipButton();
        ResumeSearch();
        var news = TakeNews();
        ReturnToParty();
        if (PrimeShopItem.IsDue)
            App.Instance.StartRoutine(PrimeShopItem.ApplyPrimeRewards());
        Subscribe(NotificationType.UpdateLobbyTeams, (_, _) => ShowParty());
        Subscribe(NotificationType.TeamLobbyDeleted, (_, _) => ShowParty());
        ShowParty();
        // In front of the party's page.
        if (news is var (title, text))
            Tell(title, text);
    }

    /// <summary>Leads a player who comes from a match back to the party. Later visits in the menu stay in the lobby.</summary>
    private void ReturnToParty()
    {
        var menu = World.Find<MainMenu>();
        if (menu is { WasScreenShown: true })
            return;
        menu?.WasScreenShown = true;
        if (parties is { Current: not null, IsForsaken: false })
            parties.ShowPage();
    }

    private void ShowParty()
    {
        // An owner who is alone still has a party while invited players may come.
        var size = parties is { Current: { } party, IsForsaken: false } ? party.MembersCount : 0;
        inParty.SafeSetActive(size > 0);
        partySize.Write(size.ToString(CultureInfo.InvariantCulture));
    }

    private void StopSearch()
    {
        if (match_launcher_service.IsActiveSearching)
            match_search_panel?.CancelSearching();
    }

    private void ResumeSearch()
    {
        if (match_launcher_service.IsActiveSearching)
            match_search_panel?.Show();
    }

    /// <summary>Why the player is here instead of in a match, as ids of a title and a text.</summary>
    private (string Title, string Text)? TakeNews()
    {
        var failure = net_service.TakeFailure();
        // The way back says more than why it was lost, also when the match had only begun to load.
        var isLost = !match_launcher_service.IsActiveSearching && net_service.TakeLoss() && UserDBManager.user.Current.isMetaTutorialFinished;
        return isLost ? ("ids_match_lost_title", "ids_match_lost_text") : failure;
    }

    private void Tell(string title, string text) => Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale_service, title, text));

    private void MakeRoomForPanel(float closed)
    {
        foreach (var group in _baseContent)
            (group.Alpha, group.Interactable, group.BlocksInput) = (closed, closed > MostlyThere, closed > MostlyThere);
    }

    private void ShowVipButton() => vipButton.SafeSetActive(!UserDBManager.user.Current.vipStatus);

    private void OpenCase(LobbyCase which) => OpenCase(CaseTile.IdOf(which));

    private static void OpenCase(int id)
    {
        UISoundType.DefaultButtonClick.Play();
        new CaseOpeningData(id).Show();
    }

    private void Open(ViewName view, object? data = null)
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(view, data: data));
    }
}
