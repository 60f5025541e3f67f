using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="INetService"/>
[InjectionAlias(typeof(INetService))]
public sealed partial class NetService : Service, INetService
{
    private const float SecondsForServer = 5;

    [Inject] private readonly IChatService chatService = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;
    [Inject] private readonly ILevelLoaderService _levelLoaderService = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IDialogsService dialogsService = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;
    [Inject] private readonly ApplicationSettings applicationSettings = null!;

    /// <summary>Stays here after the search has ended, as long as its match runs.</summary>
    private MatchSearch? search;

    /// <summary>Names the last room that the player came into and hasn't left by himself; blank when there is none.</summary>
    private string _roomToken = "";

    /// <summary>Names the match that the player left for good: no search leads him there again.</summary>
    private string leftMatch = "";

    /// <summary>Id of the text that has told the player why only bots come; null while others may.</summary>
    private string? toldReason;

    private readonly Caution caution = new();

    /// <inheritdoc cref="TakeFailure"/>
    private (string Title, string Reason)? untoldFailure;

    /// <summary>The coming report of a disconnect was asked for and needs no answer.</summary>
    private bool isEndExpected;

    public event Action<Player>? OnPlayerConnected;

    public event Action<Player>? OnPlayerDisonnected;

    public event Action<IReadOnlyList<Player>>? OnChangeRoomPlayers;

    public event Action? OnMatchStarted;

    public event Action? OnConnectFailed;

    public event Action? OnSearchAbandoned;

    public bool IsSearching => search is not null && IsAmongMenus;

    public bool IsUndisturbed { get => search is { IsUndisturbed: true }; set => search?.IsUndisturbed = value; }

    public bool IsInMatch => Client.CurrentRoom is not null && !IsAmongMenus && !RangeVisit.IsOpen;

    public bool HasToken => _roomToken.Length > 0;

    public bool IsCautious => caution.IsNeeded;

    private static RoomClient Client => Network.Client;

    /// <summary>Once a level is about to load, nothing keeps the player in the lobby any more.</summary>
    private bool IsAmongMenus => SceneIds.IsInLobby && _levelLoaderService.LevelForLoad == SceneIds.sceneLobby;

    /// <summary>A dialog that leads into the match has already hidden the lobby, which has to be loaded anew if the player stays.</summary>
    private bool IsLobbyCovered => dialogsService.IsAnyOpen(static view => view.ViewName is ViewName.SearchMatchDialog or ViewName.ZombieMatchDialog);

    /// <summary>The state of the match in the current room.</summary>
    private static GameState State => Client.CurrentRoom?.State ?? GameState.Prepare;

    private static bool IsResultTold => GameModeManager.CurrentGameMode is { IsResultTold: true };

    public override void Run()
    {
        base.Run();
        Client.StaysAlone = PlaysOnAlone;
    }

    public bool TakeLoss() =>
        // Without a server there is no way back yet; the player is told once there is one.
        HasWayBack && LastMatch.TakeLoss();

    public (string Title, string Reason)? TakeFailure()
    {
        var news = untoldFailure;
        untoldFailure = null;
        return news;
    }

    public void LeaveRoom()
    {
        ForgetRoom();
        EndSearch();
        isEndExpected = false;
        // Without a connection no disconnect will be reported, which otherwise brings the player back to the lobby.
        if (Client.State == ClientState.Disconnected)
            ReturnToLobby();
        else
            Client.Disconnect();
    }

    public void GiveUp()
    {
        if (search is { IsForStrangers: true, IsOffline: false })
            caution.Learn();
        ForgetRoom();
        BreakSearch("ids_match_lost_title", "ids_friends_join_noway");
    }

    public void CancelSearching()
    {
        Abandon();
        ForgetRoom();
        DisconnectSilently();
    }

    public void StopSearch()
    {
        if (!IsSearching)
            return;
        var needsNewLobby = IsLobbyCovered;
        CancelSearching();
        if (needsNewLobby)
            _levelLoaderService.LoadLevel(SceneIds.sceneLobby, true);
    }

    public void CloseCurrentRoom()
    {
        if (!Client.OfflineMode && Client.IsMasterClient && Client.CurrentRoom is { IsClosed: false } room)
            room.IsClosed = true;
    }

    public void TotalCloseCurrentRoom()
    {
        if (Client.OfflineMode || !Client.IsMasterClient)
            return;
        Client.SetRoomOpen(false);
        Client.SetRoomVisible(false);
    }

    public void SetPlayerProperties() => Client.SetPlayerProperties(PlayerProperties.All(search?.Friend ?? ""));

    public void ChangeCurrentPlayerStuff() => Client.SetPlayerProperties(PlayerProperties.Loadout());

    public override void OnConnectedToMaster() => search?.Join(WaitAndJoinRandomRoom(search));

    public override void OnJoinedRoom()
    {
        if (search is null)
            return;
        _roomToken = Client.CurrentRoom!.Token;
        search.IsBack = HasToken && _roomToken == search.LastRoom;
        if (search.LastRoom.Length > 0 && !search.IsBack)
        {
            LastMatch.End();
            TellMissedEnd();
        }
        search.StopWaitingForRoom();
        if (!IsPlayable(Client.CurrentRoom!))
        {
            GiveUp();
            return;
        }
        foreach (var player in Client.CurrentRoom!.Players.ToArray())
            OnPlayerConnected?.Invoke(player);
        TryStartFight();
    }

    public override void OnPlayerEntered(Player player)
    {
        if (search is null || State != GameState.Prepare)
            return;
        OnPlayerConnected?.Invoke(player);
        TryStartFight();
    }

    public override void OnPlayerLeft(Player player)
    {
        if (search is not null && State == GameState.Prepare)
            OnPlayerDisonnected?.Invoke(player);
    }

    public override void OnMasterSwitched(Player newMaster)
    {
        if (search is not { IsLoading: false } || State is not (GameState.Prepare or GameState.Loading))
            return;
        Log("The room's master left.");
        OnChangeRoomPlayers?.Invoke([.. Client.CurrentRoom!.Players]);
        TryStartFight();
    }

    public override void OnLeftRoom()
    {
        parties.LeaveMatch();
        TellStatus();
    }

    public override void OnDisconnected(DisconnectCause cause)
    {
        // Its matches are gone with it. A way back to one would only keep the player from fighting bots.
        if (cause == DisconnectCause.ServerStopped)
            ForgetRoom();
        if (isEndExpected)
            isEndExpected = false;
        else if (cause.IsFailureToOpen() || search is { IsLoading: false } || (search is not null && SceneIds.IsInLobby))
            BreakSearchMatchByBadConnection();
        else if (cause != DisconnectCause.Requested && IsResultTold)
            // A friend who hosts may stop the server after the last shot. The player still reads the result to its end, and goes to the lobby from
            // there.
            ForgetRoom();
        else if (!SceneIds.IsInLobby)
        {
            if (cause != DisconnectCause.Requested)
                untoldFailure = ("ids_match_lost_title", "ids_server_away");
            if (cause == DisconnectCause.ServerStopped)
                toldReason = "ids_server_away";
            ReturnToLobby();
        }
    }

    /// <summary>The search keeps away from strangers. A party, whose members follow into the match, has a room of its own then.</summary>
    private bool IsWary(MatchSearch search) => IsCautious && search.IsForStrangers && !HasWayBack;

    private void TellStatus() => chatService.SetOnlineStatus(parties.Current is null ? OnlineStatus.Online : OnlineStatus.InParty);

    /// <summary>Makes this the only search, whatever the last one was doing.</summary>
    private void Begin(MatchSearch next)
    {
        Abandon();
        untoldFailure = null;
        search = next;
        SetPartyWaiting(next, true);
        // Zombies come for one player only: no server is needed, and none can take the fight away.
        next.IsOffline |= GameSettings.is_offline_mode || next.Mode == GameModes.Zombie;
        if (!next.IsOffline && IsWary(next))
        {
            next.IsOffline = parties.Current is not { IsShared: true };
            TellOfBots(next.IsOffline ? "ids_offline" : "ids_match_lost_title", "ids_strangers_away");
        }
        DisconnectSilently();
        if (next.IsOffline)
        {
            Client.OfflineMode = true;
            return;
        }
        next.WaitForRoom(TimeOutConnection());
        next.Join(Connect(next));
    }

    /// <summary>The player would miss them among bots.</summary>
    private bool HasOthers(MatchSearch search) => search.IsPartyRoom || HasWayBack || parties.Current is { IsShared: true };

    /// <summary>
    /// Waits a moment for a server that is away, as it or another in its place may come back. After that the player fights bots, with others to go
    /// to only once the server is lost.
    /// </summary>
    private IEnumerator Connect(MatchSearch search)
    {
        for (var end = Time.PatientNow + SecondsForServer; !playFabService.IsOnline && (Time.PatientNow < end || (chatService.IsLosingServer && HasOthers(search)));)
        {
            // While the player decides whether to go on with this device, there is no login, so the wait doesn't count.
            if (ProfileState.Current.IsUndecided)
                end = Time.PatientNow + SecondsForServer;
            yield return null;
        }

        if (playFabService is { IsOnline: true, PlayFabId: { } id, PhotonAuthToken: { } token })
        {
            if (!IsCautious)
                toldReason = null;
            Client.Connect(new RoomConnection([PlayerBackend.Address], new Credentials(id, token), applicationSettings.appVersionPUN, search.Region));
        }
        else if (search.RoomName.Length > 0 || (!chatService.HasLostServer && HasOthers(search)))
        {
            Log("Without a login there are no matches with others, whom bots would take the player away from.");
            BreakSearchMatchByBadConnection();
        }
        else
        {
            TellOfBots("ids_offline", "ids_server_away");
            // Its members can't come into this one, and needn't wait for it once the server is back.
            SetPartyWaiting(search, false);
            search.IsOffline = true;
            Client.OfflineMode = true;
        }
    }

    private void TellOfBots(string title, string reason)
    {
        if (toldReason == reason)
            return;
        toldReason = reason;
        Dispatch(NotificationType.ShowNotification, new ShowNotificationParams
        {
            Title = localeService.GetString(title),
            Body = localeService.GetString(reason),
        });
    }

    private IEnumerator TimeOutConnection()
    {
        yield return Wait.Seconds(_gameSettings.SearchMatchTimeOut);
        BreakSearchMatchByBadConnection();
    }

    private void EndSearch()
    {
        search?.End();
        SetPartyWaiting(search, false);
        search = null;
    }

    /// <summary>The party waits exactly as long as its owner looks for its match or plays it.</summary>
    private void SetPartyWaiting(MatchSearch? search, bool isWaiting)
    {
        if (search is not { IsPartyRoom: true } || parties.Current is not { IsOwner: true } party)
            return;
        // Members may still play one that an owner before him had started.
        if (isWaiting && party.InGame)
            party.EndGame(disconnect: false, forcedExit: false);
        party.WaitPlayersInRoom = isWaiting;
    }

    private void Abandon()
    {
        if (search is null)
            return;
        EndSearch();
        OnSearchAbandoned?.Invoke();
    }

    private void DisconnectSilently()
    {
        isEndExpected = Client.State != ClientState.Disconnected;
        Client.Disconnect();
    }

    private void ReturnToLobby()
    {
        EndSearch();
        CloseSearchViews();
        _levelLoaderService.LoadLevel(SceneIds.sceneLobby, true);
    }

    private void BreakSearchMatchByBadConnection() => BreakSearch("ids_alert_check_internet_label", "ids_alert_check_internet_text");

    /// <summary>Every search that fails ends here.</summary>
    private void BreakSearch(string title, string reason)
    {
        var needsNewLobby = !IsAmongMenus || IsLobbyCovered;
        EndSearch();
        DisconnectSilently();
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.LoadingScreen, false));
        CloseSearchViews();
        // A member who fails to join the party's match gets the party's page back instead of waiting for that match.
        if (parties.Current is { IsOwner: false })
            Dispatch(NotificationType.OnLobbyGameCancel);
        OnConnectFailed?.Invoke();
        if (needsNewLobby)
        {
            untoldFailure = (title, reason);
            _levelLoaderService.LoadLevel(SceneIds.sceneLobby, true);
        }
        else
        {
            Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, title, reason));
        }
    }

    private void CloseSearchViews()
    {
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.SearchMatchDialog, false));
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.ZombieMatchDialog, false));
    }
}
