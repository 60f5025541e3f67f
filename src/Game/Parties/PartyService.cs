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
/// <para>Whoever was let into the party belongs to it until he leaves or its owner removes him. A lost connection ends nothing: he is missing, and
/// may come back. The copies name all who belong. When somebody is removed or leaves, the party's talk gets a new name, so whoever knows it belongs, too.</para>
/// <para>Any member shows others the way to the owner, who alone lets in and refuses. A "no" from somebody who isn't in the party says only
/// that.</para>
/// <para>The owner's copy holds. When he is gone, the next member takes his place and begins a new term. Of two owners the later one holds; see
/// <see cref="Take"/>.</para>
/// </remarks>
[InjectionAlias(typeof(IPartyService))]
public sealed partial class PartyService : Service, IPartyService, IChatParty
{
    /// <summary>However often members ask how the party stands, or change their looks: the others hear of it at one pace.</summary>
    private const double SecondsBetweenNews = 1;

    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IChatService chatService = null!;
    [Inject] private readonly IVoiceService voiceService = null!;
    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;

    private PartyGuests guests = new();

    /// <summary>When the party's owner may tell all members again how it stands.</summary>
    private double nextNews;

    /// <summary>The talk that the player is in; blank for none.</summary>
    private string talk = "";

    /// <summary>
    /// The party that the player left last, with a member who stayed there: members who come back and guests whom he had invited are sent to
    /// that member.
    /// </summary>
    private (string Party, PartyGuests Guests, string Member)? former;

    public PartyService() => questions = new PartyQuestions(AskForParty);

    public TeamLobby? Current { get; private set; }

    public bool IsForsaken => Current is { IsShared: false } && !guests.IsAnyInvited && missed is null;

    public SearchMatchData? NextMatch { get; set; }

    public bool IsMapKnown { get; set; }

    public bool LobbyInvitationsEnabled { get; set; } = true;

    string? IChatParty.Channel => Current?.LobbyID;

    string? IChatParty.Talk => Current?.Talk;

    public override void Run()
    {
        base.Run();
        World.Module<PartyModule>();
        playerDataService.Reloading += () =>
        {
            Leave(Current, fromGameEnd: false);
            // The next profile may be another one.
            news.Clear();
        };
        chatService.Deliver(this);
        chatService.OnEntered += OnEntered;
        chatService.OnGone += OnGone;
        chatService.OnConnect += () => AskAgain(request.Member);
        chatService.OnDisconnect += TellWaiting;
        Subscribe(NotificationType.PlayFabUpdateName, (_, _) => TellLook());
        Subscribe(NotificationType.OnAvatarChanged, (_, _) => TellLook());
        Subscribe(NotificationType.OnLobbyOwnerChanged, (_, sent) =>
        {
            if (sent is LobbyMemberParams owner)
                NoteForChat(owner.MemberId, owner.MemberName, "ids_lobbychat_owner");
        });
    }

    public void Open(string? friendId, string? friendName)
    {
        if (!PlayFabService.TryGetPlayFabId(out var me))
            return;
        if (Current is null)
            Enter(new TeamLobby(
                this, chatService, gameSettings.MaxPlayers / 2, me, playerDataService.PlayerName, playerDataService.PlayerAvatarID, playerDataService.Rating));
        if (string.IsNullOrEmpty(friendId) || Current!.FreeSpace <= 0)
            return;
        NoteInvitation(friendId, friendName);
        chatService.InviteToLobby(friendId, Current);
    }

    public void NoteInvitation(string friendId, string? friendName)
    {
        if (Current is not { } party)
            return;
        guests.Invite(friendId);
        AnnounceGuest(party, friendId, friendName);
        Dispatch(NotificationType.OnMemberInviteToLobby, new LobbyChoiceParams(PlayFabService.OwnId, playerDataService.PlayerName, friendName));
    }

    public bool HasJustInvited(string userId) => guests.WasJustInvited(userId);

    public void TellLook()
    {
        if (PlayFabService.TryGetPlayFabId(out var me))
            Current?.UpdateMember(me, playerDataService.PlayerName, playerDataService.PlayerAvatarID, playerDataService.Rating);
    }

    public void Leave(TeamLobby? party, bool fromGameEnd)
    {
        if (party is null || party != Current)
            return;

        if (party.IsShared && party.GetLobbyMembers().Find(static member => member.UserId != PlayFabService.OwnId) is { } next)
            former = (party.LobbyID, guests, party.IsOwner ? next.UserId : party.LobbyOwner);
        chatService.UnsubscribeFromChannel(party.LobbyID);
        chatService.RemovePublishMessageListener(party.LobbyID, ChatHistory.Remember);
        Current = null;
        (guests, missed, NextMatch, IsMapKnown) = (new PartyGuests(), null, null, false);
        questions.Clear();
        // A player who fights talks with his team, and friends see him there.
        if (!fromGameEnd && !netService.IsInMatch)
        {
            chatService.SetOnlineStatus(OnlineStatus.Online);
            voiceService.Disconnect();
        }
        Dispatch(NotificationType.TeamLobbyDeleted);
    }

    public void LeaveMatch()
    {
        if (Current is not { InGame: true } party)
            return;
        party.EndGame(disconnect: false, forcedExit: false);
        // The others may still play, which only the owner knows.
        if (!party.IsOwner)
            AskForParty(party.LobbyOwner);
    }

    public void ShowPage()
    {
        // Over the shooting range or a match's result no page opens; when the player is back in the lobby, that shows the party by itself.
        if (!RangeVisit.IsOpen && GameModeManager.CurrentGameMode is null)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TeamLobbyScreen));
    }

    int IChatParty.VoicesOf(string userId) => Current is not { } party || party.GetLobbyMember(userId) is null ? 0
        : userId == party.LobbyOwner ? Math.Min(party.MembersCount, gameSettings.MaxPlayers) : 1;

    protected override void OnFrame()
    {
        // While the game starts over there is no profile.
        if (!UserDBManager.IsSettled)
            return;
        if (World.Clock.RealNow >= nextNews && Current?.TellNews() is true)
            nextNews = World.Clock.RealNow + SecondsBetweenNews;
        EnterTalk();
        // The way to the party's match leads through the lobby.
        if (NextMatch is not null && RangeVisit.IsOpen)
            RangeVisit.End();
        if (chatService.IsConnected)
            questions.AskDue();
        else if (IsComing && !chatService.HasLostServer)
            request.Prolong();
        Wait();
        if (request.GiveUp() is var (member, name))
            TellOfRefusal(member, name ?? "");
        TellNews();
    }

    /// <summary>A member has come, gone or taken the lead. The party's chat tells it itself while its page is open.</summary>
    private void NoteForChat(string? userId, string name, string text)
    {
        if (World.Find<LobbyChatWidget>() is null)
            ChatHistory.Remember(userId, null, localeService.Format(text, name));
    }

    private bool TryJoin(TeamLobby party)
    {
        if (Current is { IsShared: true } || !PlayFabService.TryGetPlayFabId(out _))
            return false;

        if (Current is { } own)
        {
            // The player goes from one party to the next, so friends go on seeing him in one.
            Leave(own, fromGameEnd: true);
            voiceService.Disconnect();
        }
        Enter(party);
        ShowPage();
        return true;
    }

    private void Enter(TeamLobby party)
    {
        (Current, former, joined) = (party, null, World.Clock.RealNow);
        // The chat sends what the party's talk keeps, also to somebody who was in this party before.
        ChatHistory.Clear();
        chatService.SubscribeToChannel(party.LobbyID, 0, true);
        ExpectMembers(party);
        chatService.SetOnlineStatus(OnlineStatus.InParty);
        Dispatch(NotificationType.UpdateLobbyTeams);
    }

    /// <summary>Follows the party's talk, which goes on under another name when somebody was removed.</summary>
    private void EnterTalk()
    {
        var name = Current?.Talk ?? "";
        if (name == talk)
            return;
        if (talk.Length > 0 && talk != Current?.LobbyID)
            chatService.UnsubscribeFromChannel(talk);
        if (Current is { } party)
        {
            chatService.SubscribeToChannel(name, party.ChatHistoryLength, false);
            voiceService.Follow(talk, name);
        }
        talk = name;
    }

    /// <summary>Takes a newer copy of the same party, and tells the screens what it changes.</summary>
    private void Replace(TeamLobby before, TeamLobby party)
    {
        Current = party;
        // Whoever was called while he fought alone doesn't follow into a match that is over by now.
        if (party is { StartGameTime: 0, WaitPlayersInRoom: false })
            NextMatch = null;
        // A player in a match sees for himself whether it is the party's, also after its owner has left it; others know it from the owner's copy.
        if (netService.IsInMatch && before.InGame)
            (party.InGame, party.StartGameTime) = (true, before.StartGameTime);
        else
            party.InGame = !netService.IsInMatch && party.StartGameTime > 0;
        foreach (var member in party.GetLobbyMembers())
            guests.Forget(member.UserId);
        ExpectMembers(party);
        var owner = new LobbyMemberParams(party.LobbyOwner, party.OwnerName);
        if (party.LobbyOwner != before.LobbyOwner)
            Dispatch(NotificationType.OnLobbyOwnerChanged, owner);

        if (party.WaitPlayersInRoom != before.WaitPlayersInRoom)
        {
            // During the match the voice room is the team's and stays.
            if (!party.InGame)
                voiceService.Disconnect();
            if (!party.WaitPlayersInRoom)
                Dispatch(NotificationType.OnLobbyGameCancel);
            // A closed match keeps its members' places to the end, and whoever comes back then isn't about to start.
            else if (!party.InGame)
                Dispatch(NotificationType.OnLobbyGameStarted, owner);
        }

        Dispatch(NotificationType.UpdateLobbyTeams);
        // What he had told the owner before may not have arrived in time.
        if (party.LobbyOwner != before.LobbyOwner)
            TellLook();
    }

    /// <summary>Members who don't enter the party's channel within some seconds count as gone, too.</summary>
    private void ExpectMembers(TeamLobby party) => chatService.ExpectInChannel(party.LobbyID, party.GetLobbyMembers().Select(static member => member.UserId));

    private void AnnounceGuest(TeamLobby party, string userId, string? userName)
    {
        foreach (var member in party.GetLobbyMembers())
            chatService.InviteToLobby(member.UserId, party, userId, userName);
    }
}
