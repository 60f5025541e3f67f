using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>
/// Where a party gathers before its match. It shows the state of <see cref="TeamLobby"/>, and passes every change on to it. A player who
/// closes the screen stays a member.
/// </summary>
public sealed partial class TeamLobbyScreen : BaseViewController
{
    /// <summary>Seconds after which the owner may start the match even if the voice room isn't joined.</summary>
    private const float PatienceWithVoice = 5;

    private static readonly SceneIds.TeamdeathMatchLevels[] mapTypes = [.. SceneIds.DeathmatchMaps, SceneIds.TeamdeathMatchLevels.Random];

    /// <summary>For the owner, and for everybody else.</summary>
    public SceneObject? ownerPanel, memberPanel;

    public Button? startGameButton, leaveLobbyButton;
    public CanvasGroup? mapOwnerGroup, mapMemberGroup;
    public Label? mapMemberField;
    public DropDown? mapTypeDropdown;

    /// <summary>The owner's switch, and what it shows.</summary>
    public SceneObject? privateToggle, privateToggleOn, privateToggleOff;

    /// <summary>The same for members, who can't change it.</summary>
    public SceneObject? privateInfo, privateInfoOn, privateInfoOff;

    public TeamLobbyTeamItem? teamItemPrefab;
    public SceneObject? teamItemsContainer;

    /// <summary>Stands between the teams.</summary>
    public SceneObject? teamDelemiter;

    public List<Sprite> teamIcons = [];
    public TeamLobbyPlayerPopup? playersPopupPrefab;
    public float playerPopupOffset = 30;
    public PivotPosition playerPopupPivot = PivotPosition.TopRight;
    public LobbyChatWidget? chatWidget;

    /// <summary>Covers all while the owner's match starts.</summary>
    public SceneObject? blocker;

    public Label? blockerField;

    /// <summary>Tells a member what comes next.</summary>
    public Label? memberField;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IChatService chatService = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IVoiceService voiceSerivce = null!;
    [Inject] private readonly GameSettings gameSettings = null!;

    private readonly List<TeamLobbyTeamItem> teams = [];
    private TeamLobbyPlayerPopup? playersCurrentPopup;
    private string currentLobbyId = "";
    private bool prevMusicValue;

    /// <summary>The chat, the talk and the party know that the player is here.</summary>
    private bool subscribedEvents;

    private TeamLobby? Lobby => parties.Current;

    public void OnPrivateButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (Lobby is not { IsOwner: true } lobby)
            return;
        lobby.IsPrivate = !lobby.IsPrivate;
        Dispatch(NotificationType.UpdateLobbyPrivateState);
    }

    public void OnMapTypeChanged(int index)
    {
        UISoundType.DefaultButtonClick.Play();
        if (Lobby is { IsOwner: true } lobby)
            lobby.MapType = (int)mapTypes[index];
    }

    public void OnStartButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (Lobby is not { IsOwner: true } lobby)
            return;
        var map = lobby.MapType;
        if (map == (int)SceneIds.TeamdeathMatchLevels.Random)
            map = (int)mapTypes[URandom.core.Range(0, mapTypes.Length - 1)];
        new SearchMatchData(GameModes.Deathmatch, map) { IsParty = true }.Show();
        voiceSerivce.Disconnect();
    }

    public void OnLeaveButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (Lobby is { } lobby)
            parties.Leave(lobby, fromGameEnd: false);
        else
            Leave();
    }

    /// <summary>As the arrow does: the player stays a member.</summary>
    public override void OnEscape() => HandleCloseButton();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        prevMusicValue = gameSettings.IsMusicEnabled;
        if (Lobby is not { } lobby)
        {
            // Not inside its own creation.
            CallLater(Leave, 0);
            return;
        }
        currentLobbyId = lobby.LobbyID;
        parties.TellLook();
        MakeTeams(lobby);
        FillMaps(lobby);
        ShowPrivateState();
        ShowOwner();
        ListFriends();
        OpenChat();
        StartRoutine(TellPresence());
        CallLater(ReturnToTalk, PatienceWithVoice, PatienceWithVoice);
        Subscribe(NotificationType.UpdateLobbyTeams, (_, _) =>
        {
            teams.ForEach(team => team.UpdatePlayers());
            ShowStart();
        });
        Subscribe(NotificationType.UpdateLobbyMap, (_, _) => OnMapChanged());
        Subscribe(NotificationType.UpdateLobbyPrivateState, (_, _) => OnPrivateStateChanged());
        Subscribe(NotificationType.TeamLobbyDeleted, (_, _) => Leave());
        Subscribe(NotificationType.OnLobbyOwnerChanged, (_, _) => ShowOwner());
        Subscribe(NotificationType.OnLobbyGameCancel, (_, _) =>
        {
            ShowStart();
            JoinTalk();
        });
        JoinTalk();
        ShowStart();
        Dispatch(NotificationType.SetUIMusicsEnabled, new NotificationParams(false));
    }

    protected override void OnDestroy()
    {
        // At the program's end the player's data is closed already. The others hear from the chat that he is gone.
        if (!World.IsQuitting)
            SayGoodbye();
        // When the player has joined another party, its screen is open already, and the music stays as it is.
        if (!World.IsQuitting && !_dialogsService.IsAnyOpen(static view => view.ViewName == ViewName.TeamLobbyScreen))
            Dispatch(NotificationType.SetUIMusicsEnabled, new NotificationParams(prevMusicValue));
        base.OnDestroy();
    }

    private void Leave()
    {
        SayGoodbye();
        CloseItself(instant: true);
    }

    private void OpenChat()
    {
        subscribedEvents = true;
        voiceSerivce.Connected += AllowStart;
        chatService.OnConnect += TellOfReturn;
        if (chatWidget is null)
            return;
        chatWidget.Channel = currentLobbyId;
        chatWidget.MaxMessagesCount = Lobby!.ChatHistoryLength;
        chatWidget.ShowHistory();
        chatWidget.onSubmitMessage += SendChatMessage;
        chatService.RemovePublishMessageListener(currentLobbyId, ChatHistory.Remember);
        chatService.AddPublishMessageListener(currentLobbyId, chatWidget.OnGetUserMessage);
    }

    private void SayGoodbye()
    {
        if (!subscribedEvents)
            return;
        subscribedEvents = false;
        TellStatus(0);
        voiceSerivce.Connected -= AllowStart;
        chatService.OnConnect -= TellOfReturn;
        if (chatWidget is null)
            return;
        chatWidget.onSubmitMessage -= SendChatMessage;
        chatService.RemovePublishMessageListener(currentLobbyId, chatWidget.OnGetUserMessage);
        // Remember the chat while the screen is closed, so that the player can read later what the others have written.
        if (Lobby is not null)
            chatService.AddPublishMessageListener(currentLobbyId, ChatHistory.Remember);
    }

    private void SendChatMessage(string text) => chatService.Send(currentLobbyId, ChatMessageType.PublishChat, null, text);

    /// <summary>Tells the others that the player is here: after a break, or on a new server, they may not know.</summary>
    private void TellOfReturn() => TellStatus(1);

    private void ReturnToTalk()
    {
        if (!voiceSerivce.IsConnected && chatService.IsConnected && Lobby is { WaitPlayersInRoom: false } lobby)
            voiceSerivce.ConnectNow(lobby.Talk);
    }

    private IEnumerator TellPresence()
    {
        while (true)
        {
            if (PlayFabService.TryGetPlayFabId(out var me) && Lobby?.GetLobbyMember(me) is { Status: 0 })
                TellStatus(1);
            ShowStart();
            yield return Wait.Seconds(1);
        }
    }

    private void TellStatus(int status)
    {
        if (PlayFabService.TryGetPlayFabId(out var me))
            Lobby?.UpdateMemberStatus(me, me, status);
    }

    /// <summary>
    /// Joins the party's voice room. The owner can leave at once, but can start the match only a moment later, when the room is joined.
    /// </summary>
    private void JoinTalk()
    {
        // The player only had this screen closed, and is still in the voice room.
        if (voiceSerivce.IsConnected)
            return;
        startGameButton?.Interactable = false;
        CancelCalls(AllowStart);
        CallLater(AllowStart, PatienceWithVoice);
        voiceSerivce.ConnectNow(Lobby?.Talk);
    }

    private void AllowStart() => startGameButton?.Interactable = true;

    private void MakeTeams(TeamLobby lobby)
    {
        if (teamItemPrefab is null || teamItemsContainer is null)
            return;
        for (var i = 0; i < lobby.TeamCount; i++)
        {
            teams.Add(teamItemPrefab.Copy(teamItemsContainer.Transform));
            teams[i].InitTeamItem(i, i < teamIcons.Count ? teamIcons[i] : null, ShowPlayerPopup);
        }
        if (teamDelemiter is not null)
            teamDelemiter.Transform.SiblingIndex = 1;
    }

    /// <summary>One is open at most.</summary>
    private void ShowPlayerPopup(RectTransform anchor, TeamLobby.TeamLobbyMember member)
    {
        if (playersCurrentPopup.Exists() || playersPopupPrefab is null)
            return;
        playersCurrentPopup = playersPopupPrefab.Copy(anchor);
        playersCurrentPopup.Init(member, playerPopupPivot, true, playerPopupOffset);
        playersCurrentPopup.Show();
    }

    private void FillMaps(TeamLobby lobby)
    {
        mapTypeDropdown?.ClearOptions();
        mapTypeDropdown?.AddOptions(mapTypes.Select(map => NameOf((int)map)));
        if (lobby.IsOwner && !parties.IsMapKnown)
            lobby.MapType = (int)SceneIds.TeamdeathMatchLevels.Random;
        parties.IsMapKnown = true;
        ShowMap(lobby);
    }

    private string NameOf(int map) => localeService.GetString(
        map == (int)SceneIds.TeamdeathMatchLevels.Random ? "ids_mapname_random" : string.Create(CultureInfo.InvariantCulture, $"ids_mapname_{map}"));

    private void ShowMap(TeamLobby lobby)
    {
        mapTypeDropdown?.SetWithoutEvent(Array.IndexOf(mapTypes, (SceneIds.TeamdeathMatchLevels)lobby.MapType));
        mapMemberField.Write(NameOf(lobby.MapType));
    }

    private void OnMapChanged()
    {
        if (Lobby is not { } lobby)
            return;
        ShowMap(lobby);
        Dispatch(NotificationType.OnLobbyMapChanged, new LobbyChoiceParams(lobby.LobbyOwner, lobby.OwnerName, NameOf(lobby.MapType)));
    }

    private void OnPrivateStateChanged()
    {
        ShowPrivateState();
        if (Lobby is { } lobby)
            Dispatch(NotificationType.OnLobbyPrivateState, new LobbySwitchParams(lobby.LobbyOwner, lobby.OwnerName, lobby.IsPrivate));
    }

    private void ShowPrivateState()
    {
        var isPrivate = Lobby is { IsPrivate: true };
        privateToggleOn.SafeSetActive(isPrivate);
        privateInfoOn.SafeSetActive(isPrivate);
        privateToggleOff.SafeSetActive(!isPrivate);
        privateInfoOff.SafeSetActive(!isPrivate);
    }

    private void ShowOwner()
    {
        if (Lobby is not { } lobby)
            return;
        var isOwner = lobby.IsOwner;
        ownerPanel.SafeSetActive(isOwner);
        memberPanel.SafeSetActive(!isOwner);
        privateToggle.SafeSetActive(isOwner);
        privateInfo.SafeSetActive(!isOwner);
        mapOwnerGroup?.Alpha = isOwner ? 1 : 0;
        mapMemberGroup?.Alpha = isOwner ? 0 : 1;
        mapTypeDropdown?.Interactable = isOwner;
        teams.ForEach(team => team.UpdatePlayers());
    }

    /// <summary>
    /// A closed match waits for its members to the end. Whoever is here while it runs has dropped out of it, and finds back by Play. Without a server
    /// no leader calls: then Play in the lobby leads to bots.
    /// </summary>
    private void ShowStart()
    {
        blockerField.Write(localeService.GetString("ids_lobby_blocked"));
        memberField.Write(localeService.GetString(
            chatService.HasLostServer ? "ids_server_away" : Lobby is { InGame: true } ? "ids_party_plays" : "ids_party_wait"));
        var isStarting = Lobby is { WaitPlayersInRoom: true, InGame: false, IsOwner: false } && !chatService.HasLostServer;
        blocker.SafeSetActive(isStarting);
        // An open menu would lie in front of it.
        if (isStarting)
            PopupController.FindShown(World)?.Hide();
    }
}
