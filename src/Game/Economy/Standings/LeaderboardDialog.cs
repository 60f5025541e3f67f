/*
 * Runs the standings window: when a tab is chosen, ShowGroup shows that tab's list, first asking
 * the backend if the list has no entries yet. Answers come back through callbacks, so they are
 * checked against shownGroup before they touch what is on screen. Build then fills the player's
 * own row at once and starts a routine that adds the rows one by one. The lists are made in
 * OnAppInitialized, and before that ShowGroup finds none to fill. The window also celebrates a
 * newly reached league and runs the small panel of actions on a player.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;
using TypeGroup = Sixfold.Game.Economy.LeaguesMenuGroup.LeagueMenuGroup.TypeGroup;

namespace Sixfold.Game.Economy;

/// <summary>Where the player stands: in the league, among all players, and among friends.</summary>
public sealed class LeaderboardDialog : BaseViewController
{
    /// <summary>Opacity from which on touches count.</summary>
    private const float MostlyThere = 0.8f;

    public LeaguesMenuGroup? menuGroup;

    /// <summary>The player's own row of each list.</summary>
    public PlayerStatisticItem localPlayerStatistic = null!, localPlayerStatisticTopPl = null!, localPlayerStatisticTopFr = null!;

    public PlayerStatisticItem playerStatisticTemplate = null!;
    /// <summary>
    /// Parents of the rows. StandingsList.Clear destroys all their children, so nothing else may be
    /// kept in them.
    /// </summary>
    public Transform content = null!, contentTopPlayers = null!, contentTopFreinds = null!;
    /// <summary>
    /// Shared by the lists, so only an answer for the tab in view may hide it.
    /// </summary>
    public SceneObject? loader;

    /// <summary>Stand in the place of lists without anybody to compare with.</summary>
    public SceneObject? emptyContent, emptyTopPlayersContent, emptyFreindsContent;

    /// <summary>What can be done about a player.</summary>
    public RectTransform? playerInfoPanel;

    public Button? addFriendButton;

    /// <summary>The player's league, and what is shown until the player has earned a place in one.</summary>
    public SceneObject? m_myleaguesPage, m_myleaguesInfo;

    /// <summary>Leads from one to the other and back, for those who have a place.</summary>
    public SceneObject? infoButton;

    /// <summary>How far the player has come towards the first place in a league.</summary>
    public Slider? firstWay;

    public Label? firstPoints;

    public LeagueHistoryUI? m_leagueHistoryUI;
    public LeagueInfoUI? playerLeague, nextLeague;

    /// <summary>Holds the next league, and is gone from the last one.</summary>
    public SceneObject? nextLeagueGroup;

    /// <summary>Celebrates a league that was just reached.</summary>
    public SceneObject? m_newLeagueContent;

    public LeagueInfoUI? m_newLeagueInfo;
    public Label? m_newLeagueLevelText;

    [Inject] private readonly IPlayerDataService player_data_service = null!;
    [Inject] private readonly IFriendService friends = null!;
    [Inject] private readonly IPlayFabService play_fab_service = null!;
    [Inject] private readonly ILocaleService locale_service = null!;

    /// <summary>
    /// Each keeps its entries once they have come, so a tab that is opened again is rebuilt without
    /// another request.
    /// </summary>
    private StandingsList leagueList = null!, playersList = null!, friendsList = null!;
    private TypeGroup shownGroup;
    /// <summary>
    /// Adds the rows of the list in view. It has to be stopped before a list is cleared, or it
    /// would go on adding old rows among the new ones.
    /// </summary>
    private Routine? building;
    /// <summary>
    /// Stays set when the panel closes; OnAddFriendClick hides the panel first and reads this
    /// afterwards.
    /// </summary>
    private PlayerStatisticItem? select_item;

    private int Score => player_data_service.LigueScore;

    /// <summary>Called by the tabs.</summary>
    public void ShowGroup(TypeGroup group)
    {
        // Set before anything is asked for, because late answers compare their own group with it.
        shownGroup = group;
        building?.Stop();
        HideInfoPanel();
        loader.SafeSetActive(false);
        foreach (var nobody in (SceneObject?[])[emptyContent, emptyTopPlayersContent, emptyFreindsContent])
            nobody.SafeSetActive(false);
        var hasLeague = Score >= LeaguesSettings.FirstStanding;
        m_myleaguesPage.SafeSetActive(hasLeague);
        m_myleaguesInfo.SafeSetActive(!hasLeague);
        infoButton.SafeSetActive(hasLeague);
        firstWay.SafeGetSceneObject().SafeSetActive(!hasLeague);
        firstPoints.SafeGetSceneObject().SafeSetActive(!hasLeague);
        if (group == TypeGroup.MyLeague && hasLeague)
            m_leagueHistoryUI?.ReloadLeague(LeaguesSettings.Instance.GetLeagueInfosByLess(Score));
        // Tabs without a list, such as TopClans, end here, and so does the league tab of a player
        // below FirstStanding: nothing is asked for and no loader appears.
        if (ListOf(group) is not { } list || (group == TypeGroup.MyLeague && !hasLeague))
            return;

        // Also hides the own row, which Build brings back.
        list.Clear();
        if (list.Entries is not null)
        {
            Build(list);
            return;
        }

        loader.SafeSetActive(true);
        Ask(group, entries =>
        {
            // The player may have left the list and come back before its answer, and so have asked twice.
            if (!this.Exists() || list.Entries is not null)
                return;
            // Kept even if another tab is in view by now, so the next visit needs no request. A
            // failed answer leaves Entries null, and the next visit asks again.
            if (entries is not null)
                list.Take(entries);
            if (shownGroup != group)
                return;
            loader.SafeSetActive(false);
            if (entries is null)
                ShowError();
            else
                Build(list);
        });
    }

    /// <summary>Switches between the explanation of the leagues and the player's own league.</summary>
    public void ShowInfo()
    {
        UISoundType.DefaultButtonClick.Play();
        // True while the explanation is in view, that is, while the league page exists but is
        // inactive; the two then swap.
        var isToldNow = m_myleaguesPage is { IsActive: false };
        m_myleaguesPage.SafeSetActive(isToldNow);
        m_myleaguesInfo.SafeSetActive(!isToldNow);
    }

    public void OnNewLeagueContinueClick()
    {
        UISoundType.DefaultButtonClick.Play();
        m_newLeagueContent.SafeSetActive(false);
    }

    public void OnAddFriendClick()
    {
        UISoundType.DefaultButtonClick.Play();
        HideInfoPanel();
        if (select_item is { } row && friends.TryAddFriend(row.UserID, row.UserName, row.UserAvaID))
            Dispatch(NotificationType.ShowAlert, FriendAlerts.TellSent(locale_service));
    }

    public void OnReportClick()
    {
        UISoundType.DefaultButtonClick.Play();
        HideInfoPanel();
        Dispatch(NotificationType.ShowAlert, FriendAlerts.TellReported(locale_service));
    }

    public void OnClose()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseItself();
    }

    /// <summary>
    /// The first press closes only the open panel, and the next one goes to the base class.
    /// </summary>
    public override void OnEscape()
    {
        if (playerInfoPanel.Exists() && playerInfoPanel.Owner.IsActive)
            HideInfoPanel();
        else
            base.OnEscape();
    }

    public override void OnEnter()
    {
        if (m_newLeagueContent is { IsActive: true })
            OnNewLeagueContinueClick();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        // The last argument has to fit the value that the list is ordered by: league points give a
        // league's picture, a rating gives a rank's.
        leagueList = new StandingsList(LeaderboardType.League, content, localPlayerStatistic, ShowLeague);
        playersList = new StandingsList(LeaderboardType.Global, contentTopPlayers, localPlayerStatisticTopPl, ShowRank);
        friendsList = new StandingsList(LeaderboardType.Friends, contentTopFreinds, localPlayerStatisticTopFr, ShowLeague);
        HideInfoPanel();
        GiveWayToParty(OnClose);

        var (league, next) = (LeaguesSettings.Instance.GetLeague(Score), LeaguesSettings.Instance.GetNextLeague(Score));
        playerLeague?.SetLeague(league, true);
        nextLeague?.SetLeague(next, false);
        nextLeagueGroup.SafeSetActive(next != league);
        // Without the cast the integer division would give 0 all the way to the goal. With a goal
        // of 200, 50 points would fill 0.25 of the bar, and Min holds it at 1 beyond the goal.
        firstWay?.NormalizedValue = Math.Min(1, (float)Score / LeaguesSettings.FirstStanding);
        firstPoints.Write(string.Create(CultureInfo.InvariantCulture, $"{Score} / {LeaguesSettings.FirstStanding}"));
        ShowNewLeague();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // Paired with the removal in OnDisable, so the window hears touches only while it is
        // enabled and never twice for one touch.
        World.Module<InputModule>().FingerDown += OnFingerDown;
    }

    protected override void OnDisable()
    {
        World.Module<InputModule>().FingerDown -= OnFingerDown;
        base.OnDisable();
    }

    /// <summary>
    /// A row has a place for both signs, so the one that doesn't apply is set to null, which hides
    /// it.
    /// </summary>
    private static void ShowLeague(PlayerStatisticItem row, int points)
    {
        row.SetLeagueIcon(LeaguesSettings.Instance.GetLeague(points).GetImage);
        row.SetRankIcon(null);
    }

    private static void ShowRank(PlayerStatisticItem row, int rating)
    {
        // A rating without a record in the table gets the picture of rank 1.
        row.SetRankIcon(RankIcons.Instance.GetSpriteByRank(DBManager.playerRankTable.GetRecordByRaiting(rating)?.id ?? 1));
        row.SetLeagueIcon(null);
    }

    private StandingsList? ListOf(TypeGroup group) => group switch
    {
        TypeGroup.MyLeague => leagueList,
        TypeGroup.TopPlayers => playersList,
        TypeGroup.TopFreinds => friendsList,
        _ => null,
    };

    /// <summary>
    /// Answers null on failure. The last branch stands for friends, since ShowGroup has already
    /// turned away groups without a list.
    /// </summary>
    private void Ask(TypeGroup group, Action<IReadOnlyList<LeaderboardRow>?> answer)
    {
        if (group == TypeGroup.MyLeague)
            play_fab_service.GetLeaguePlayerStatistic(Statistics.LeaguePoints, answer);
        else if (group == TypeGroup.TopPlayers)
            play_fab_service.GetStatistic(Statistics.Rating, answer);
        else
            play_fab_service.GetFriendsStatistic(Statistics.LeaguePoints, answer);
    }

    private void Build(StandingsList list)
    {
        var entries = list.Entries!;
        // Positions count from 0 and shown places from 1, so Position 0 becomes 1. The sum is
        // taken before the ??, so a player who isn't among the entries gets 0, which the row shows
        // as no place.
        var position = entries.FirstOrDefault(static entry => entry.PlayerId == PlayFabService.OwnId)?.Position + 1 ?? 0;
        // Uses the values known locally, so the row is there without waiting; ShowRows writes it
        // again from the server's entry when it comes to the player.
        list.ShowOwn(player_data_service, PlayFabService.OwnId, position, list == playersList ? player_data_service.Rating : Score);
        if (position == 0)
            FindOwn(list);
        // A player without others would stand there twice, in the list and in the own row.
        if (entries.Count < 2)
            (list == friendsList ? emptyFreindsContent : list == playersList ? emptyTopPlayersContent : emptyContent).SafeSetActive(true);
        else
            building = StartRoutine(list.ShowRows(playerStatisticTemplate, player_data_service, PlayFabService.OwnId, OnInfoClicked));
    }

    /// <summary>Asks the server for the place of a player who is too far behind to be in the list.</summary>
    private void FindOwn(StandingsList list)
    {
        // Nothing is asked for the league list, so there the own row stays without a place.
        if (list == playersList)
            play_fab_service.GetLocalPlayerStatistic(Statistics.Rating, Show);
        else if (list == friendsList)
            play_fab_service.GetFriendLocalPlayerStatistic(Statistics.LeaguePoints, Show);

        // The answer counts only if its list is still in view; otherwise it would bring back an
        // own row that was cleared. A null answer leaves the row as Build wrote it.
        void Show(LeaderboardRow? own)
        {
            if (this.Exists() && own is not null && ListOf(shownGroup) == list)
                list.ShowOwn(player_data_service, own.PlayerId, own.Position + 1, own.Value);
        }
    }

    private void ShowNewLeague()
    {
        var user = UserDBManager.user.Current;
        m_newLeagueContent.SafeSetActive(user.is_new_league);
        if (!user.is_new_league)
            return;
        // Cleared and saved before the celebration is shown, so it isn't repeated at the next
        // opening. LocalLeaderboardInfo reads the same flag for its glow.
        user.is_new_league = false;
        user.Save();
        var league = LeaguesSettings.Instance.GetLeague(Score);
        m_newLeagueInfo?.SetLeague(league, false);
        m_newLeagueLevelText.Write(locale_service.Format("ids_lb_leagueLevel", locale_service.GetString(league.GetIDName)));
        UISoundType.LevelUp.Play();
    }

    private void ShowError()
    {
        HideInfoPanel();
        Dispatch(NotificationType.ShowAlert, new ShowAlertNotificationParams
        {
            AlertType = AlertDialogType.YesNo,
            Title = locale_service.GetString("ids_update_alert_title"),
            Body = locale_service.GetString("ids_statistic_error_body"),
            PositiveButtonText = locale_service.GetString("ids_statistic_error_retry_btn"),
            NegativeButtonText = locale_service.GetString("ids_close"),
            CloseDelegate = (answer, _) =>
            {
                if (!this.Exists())
                    return;
                // Trying again really asks the server, because the failed list still has no
                // entries. Any other answer closes the whole window.
                if (answer == AlertCloseResult.Positive)
                    ShowGroup(shownGroup);
                else
                    OnClose();
            },
        });
    }

    private void OnInfoClicked(PlayerStatisticItem row)
    {
        select_item = row;
        if (!playerInfoPanel.Exists())
            return;
        playerInfoPanel.Owner.SetActive(true);
        // Moves the panel to the height of the clicked row and keeps its other coordinates.
        playerInfoPanel.Position = playerInfoPanel.Position with { Y = row.Transform.Position.Y };
        var status = UserDBManager.userFriends.GetFriendStatus(row.UserID);
        // Asking needs a known own id, a row of somebody else and one of the three states. The
        // "or"s belong to a single pattern, so the first two conditions hold for all three states.
        FriendAlerts.Offer(
            addFriendButton, status == FriendStatus.WaitFriendConfirmation,
            canBeAsked: PlayFabService.OwnId is { } me && me != row.UserID && status is FriendStatus.None or FriendStatus.PlayerRejected or FriendStatus.WaitPlayerConfirmation);
    }

    private void OnFingerDown(Finger finger)
    {
        // Touches inside the panel are left to its buttons. While the window is fading, say at an
        // Alpha of 0.5, touches are ignored; from 0.8 on, or without a canvas group, they count.
        if (canvasGroup is not { Alpha: < MostlyThere } && playerInfoPanel.Exists() && !playerInfoPanel.ContainsScreenPoint(finger.Position))
            HideInfoPanel();
    }

    private void HideInfoPanel() => playerInfoPanel.SafeGetSceneObject().SafeSetActive(false);
}
