using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Players;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Parties;

/// <inheritdoc cref="IPartyService"/>
/// <remarks>
/// Between two copies of a party that member's holds who has been in its chat channel longer without a break. Being in the channel admits
/// nobody: whoever was removed still knows its name.
/// </remarks>
[InjectionAlias(typeof(IPartyService))]
public sealed partial class PartyService : Service, IPartyService
{
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IChatService chatService = null!;
    [Inject] private readonly IVoiceService voiceService = null!;
    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;

    private PartyGuests guests = new();

    /// <summary>The party that the player left to others, for those whom he had called into it.</summary>
    private (PartyGuests Guests, string Member)? former;

    public TeamLobby? Current { get; private set; }

    public bool IsForsaken => Current is { IsShared: false } && !guests.IsAnyCalled;

    public SearchMatchData? NextMatch { get; set; }

    public bool IsMapKnown { get; set; }

    private static bool IsInMatch => ChatService.IsInMatch;

    public override void Run()
    {
        base.Run();
        World.Module<PartyModule>();
    }

    public void Open(string? friendId, string? friendName)
    {
        if (!PlayFabService.TryGetPlayFabId(out var me))
            return;
        if (Current is null)
            Enter(new TeamLobby(
                playerDataService, chatService, gameSettings.MaxPlayers / 2, me, playerDataService.PlayerName, playerDataService.PlayerAvatarID, playerDataService.Rating));
        if (string.IsNullOrEmpty(friendId) || Current!.FreeSpace <= 0)
            return;
        Call(friendId, friendName);
        chatService.InviteToLobby(friendId, Current.LobbyOwner, null, null);
    }

    public void Call(string friendId, string? friendName)
    {
        if (Current is not { } party)
            return;
        guests.Call(friendId);
        AnnounceGuest(party, friendId, friendName);
        Dispatch(NotificationType.OnMemberInviteToLobby, new NotificationParams(new object?[] { PlayFabService.OwnId, playerDataService.PlayerName, friendName }));
    }

    public bool TryJoin(string lobbyData)
    {
        if (Current is { IsShared: true } || !PlayFabService.TryGetPlayFabId(out _)
            || TeamLobby.Deserialize(lobbyData, playerDataService, chatService) is not { } party)
            return false;

        if (Current is { } own)
        {
            // He goes from party to party: for his friends he is in one all the time.
            Leave(own, fromGameEnd: true);
            voiceService.Disconnect();
        }
        Enter(party);
        ShowPage();
        return true;
    }

    public bool Update(string lobbyData, string senderId)
    {
        if (Current is not { } before || before.LobbyOwner != senderId || !PlayFabService.TryGetPlayFabId(out _)
            || TeamLobby.Deserialize(lobbyData, playerDataService, chatService) is not { } party || party.LobbyID != before.LobbyID)
            return false;

        Replace(before, party);
        return true;
    }

    public void Leave(TeamLobby? party, bool fromGameEnd)
    {
        if (party is null || party != Current)
            return;

        if (party.IsShared && party.GetLobbyMembers().Find(static member => member.UserId != PlayFabService.OwnId) is { } next)
            former = (guests, party.IsOwner ? next.UserId : party.LobbyOwner);
        chatService.UnsubscribeFromChannel(party.LobbyID);
        chatService.RemovePublishMessageListener(party.LobbyID, ChatHistory.Remember);
        Current = null;
        (guests, comingBack, NextMatch, IsMapKnown) = (new PartyGuests(), null, null, false);
        if (!fromGameEnd)
        {
            chatService.SetOnlineStatus(OnlineStatus.Online);
            // Wherever he is when he is thrown out, he hears them no longer.
            voiceService.Disconnect();
        }
        Dispatch(NotificationType.TeamLobbyDeleted);
    }

    public void LeaveMatch()
    {
        if (Current is not { InGame: true } party)
            return;
        party.EndGame(disconnect: false, forcedExit: false);
        // The others may play on.
        if (!party.IsOwner)
            AskForParty(party.LobbyOwner);
    }

    public void ShowPage()
    {
        // Whoever comes to the lobby is led to his party there.
        if (!RangeVisit.IsOpen)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TeamLobbyScreen));
    }

    protected override void OnFrame()
    {
        // While the game starts over there is no profile.
        if (!UserDBManager.IsSettled)
            return;
        GoOnComingBack();
        GiveUpAsking();
        TellNews();
    }

    private void Enter(TeamLobby party)
    {
        (Current, former, joined) = (party, null, World.Clock.RealNow);
        chatService.SubscribeToChannel(party.LobbyID, party.ChatHistoryLength, true);
        ExpectMembers(party);
        chatService.SetOnlineStatus(OnlineStatus.InParty);
        Dispatch(NotificationType.UpdateLobbyTeams);
    }

    /// <summary>A newer copy of the same party, with all that is told to those who look at it.</summary>
    private void Replace(TeamLobby before, TeamLobby party)
    {
        Current = party;
        // Whoever is in the match knows best, and the owner tells everybody else.
        party.InGame = IsInMatch ? before.InGame : party.StartGameTime > 0;
        foreach (var member in party.GetLobbyMembers())
            guests.Forget(member.UserId);
        ExpectMembers(party);
        var owner = new NotificationParams(new object[] { party.LobbyOwner, party.GetLobbyMember(party.LobbyOwner)?.UserName ?? "" });
        if (party.LobbyOwner != before.LobbyOwner)
            Dispatch(NotificationType.OnLobbyOwnerChanged, owner);
        if (party.WaitPlayersInRoom != before.WaitPlayersInRoom)
        {
            // Whoever is in the match by now talks to his team.
            if (!party.InGame)
                voiceService.Disconnect();
            if (party.WaitPlayersInRoom)
                Dispatch(NotificationType.OnLobbyGameStarted, owner);
            else
                Dispatch(NotificationType.OnLobbyGameCancel);
        }

        Dispatch(NotificationType.UpdateLobbyTeams);
    }

    /// <summary>A member who never comes into the party's channel is missed like one who has left it.</summary>
    private void ExpectMembers(TeamLobby party) => chatService.ExpectInChannel(party.LobbyID, party.GetLobbyMembers().Select(static member => member.UserId));

    private void AnnounceGuest(TeamLobby party, string userId, string? userName)
    {
        foreach (var member in party.GetLobbyMembers())
            chatService.InviteToLobby(member.UserId, party.LobbyOwner, userId, userName);
    }

    /// <summary>Whoever goes to friends leaves nobody behind in a room that was found for him.</summary>
    private void StopSearch()
    {
        if (netService.IsSearching)
            netService.CancelSearching();
    }
}
