using System.Globalization;
using System.Security.Cryptography;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

/// <summary>
/// A party: friends who gather before a match, choose teams and a map, and enter one room together. Every member has a
/// copy; the owner's holds, and changes travel as private chat messages.
/// </summary>
/// <remarks>
/// Whoever was let in belongs to the party until he leaves or the owner removes him. The copy's members are those who are there; beside them it
/// names the missing, whose connection is lost and who may come back at any time.
/// </remarks>
public sealed partial class TeamLobby
{
    private const int DefaultTeamCount = 2;
    private const int DefaultChatHistoryLength = 25;

    private readonly LobbyMembers lobbyMembers = new();

    /// <summary>Backend ids of those who belong to the party, but have lost their connection.</summary>
    private readonly HashSet<string> missing = [];

    private readonly string lobbyId;
    private readonly uint lobbySize;
    private readonly uint teamSize;
    private readonly bool isRandomMap;

    private IPartyService? parties;
    private IChatService? chatService;
    private string talk;
    private int term;
    private string lobbyOwner;
    private bool isPrivate;
    private int mapType;
    private bool waitPlayersInRoom;

    /// <summary>See <see cref="TellLater"/>.</summary>
    private bool hasNews;

    /// <summary>Opens a party with its owner as the only member.</summary>
    public TeamLobby(
        IPartyService parties, IChatService chatService, int teamSize, string ownerId, string ownerName, int ownerAvatarId, int ownerRating)
    {
        this.parties = parties;
        this.chatService = chatService;
        this.teamSize = (uint)teamSize;
        lobbySize = DefaultTeamCount * this.teamSize;
        lobbyOwner = ownerId;
        lobbyId = string.Create(CultureInfo.InvariantCulture, $"{ownerId}_{DateTime.UtcNow.Ticks}");
        talk = NameTalk();
        isRandomMap = true;
        var maps = Enum.GetValues<SceneIds.TeamdeathMatchLevels>();
        mapType = (int)maps[URandom.core.Range(0, maps.Length)];
        lobbyMembers.Add(new TeamLobbyMember { UserId = ownerId, UserName = ownerName, AvatarId = ownerAvatarId, UserRating = ownerRating });
        AssignTeams();
    }

    /// <summary>
    /// Also the party's chat, for everybody in this program. On the server it is the channel in which members see who is there. It is no secret.
    /// </summary>
    public string LobbyID => lobbyId;

    /// <summary>What the server calls the party's chat and voice room. Only members hear this name, and they get another when somebody is removed or leaves.</summary>
    public string Talk => talk;

    /// <summary>Rises with each new owner, so that members who hear of two know who came later.</summary>
    public int Term => term;

    public int LobbySize => (int)lobbySize;

    public int TeamSize => (int)teamSize;

    /// <summary>The owner's backend id.</summary>
    public string LobbyOwner => lobbyOwner;

    public string OwnerName => lobbyMembers.Find(lobbyOwner)?.UserName ?? "";

    public bool IsOwner => PlayFabService.OwnId is { } id && id == lobbyOwner;

    public int TeamCount => DefaultTeamCount;

    public int ChatHistoryLength => DefaultChatHistoryLength;

    public int MembersCount => lobbyMembers.Count;

    public int FreeSpace => LobbySize - MembersCount;

    /// <summary>The party has other members, who are there. A player alone in a party may join any other, and gives up the own one by that.</summary>
    public bool IsShared => MembersCount > 1;

    /// <summary>The party's match is running.</summary>
    public bool InGame { get; set; }

    /// <summary>On the rooms' clock; 0 when there is no match.</summary>
    public float StartGameTime { get; set; }

    /// <summary>Only members come into the party's match.</summary>
    public bool IsPrivate
    {
        get => isPrivate;
        set
        {
            if (isPrivate == value)
                return;
            isPrivate = value;
            TellMembers((chat, id) => chat.SelectLobbyPrivateState(id, value));
        }
    }

    /// <summary>One of <see cref="SceneIds.TeamdeathMatchLevels"/>.</summary>
    public int MapType
    {
        get => mapType;
        set
        {
            if (mapType == value)
                return;
            mapType = value;
            TellMembers((chat, id) => chat.SelectLobbyMap(id, value));
            Dispatch(NotificationType.UpdateLobbyMap);
        }
    }

    /// <summary>The party's room waits for its members. Meanwhile nobody changes teams.</summary>
    public bool WaitPlayersInRoom
    {
        get => waitPlayersInRoom;
        set
        {
            if (waitPlayersInRoom == value)
                return;
            waitPlayersInRoom = value;
            chatService?.SetOnlineStatus(-1);
            if (IsOwner)
                SendLobbyInfoToMembers(false);
        }
    }

    /// <summary>Copies; changing them changes nothing here.</summary>
    public List<TeamLobbyMember> GetLobbyMembers() => [.. lobbyMembers.Select(member => member.Copy())];

    /// <inheritdoc cref="GetLobbyMembers"/>
    public TeamLobbyMember? GetLobbyMember(string? userId) => lobbyMembers.Find(userId)?.Copy();

    /// <inheritdoc cref="GetLobbyMembers"/>
    public bool TryGetLobbyMember(string? userId, out TeamLobbyMember? member) => (member = GetLobbyMember(userId)) != null;

    public AddLobbyMemberResult AddMember(string userId, string name, int avatarId, int rating)
    {
        if (MembersCount >= LobbySize)
            return AddLobbyMemberResult.LobbyIsFull;
        if (lobbyMembers.Find(userId) != null)
            return AddLobbyMemberResult.MemberAlreadyExist;

        missing.Remove(userId);
        lobbyMembers.Add(new TeamLobbyMember { UserId = userId, UserName = name, AvatarId = avatarId, UserRating = rating });
        if (IsOwner)
            chatService?.SendLobbyInfo(userId, this, true);
        TellMembers((chat, id) => chat.AddToLobby(id, userId, name, avatarId, rating), except: userId);
        Dispatch(NotificationType.OnMemberJoinToLobby, new LobbyMemberParams(userId, name));
        AssignTeams();
        // The newcomer's copy doesn't know which places were freed earlier, and would put the next member into another one than the owner's
        // copy does. So the others take the owner's copy as well.
        TellMembers((chat, id) => chat.SendLobbyInfo(id, this, false), except: userId);
        return AddLobbyMemberResult.Success;
    }

    /// <summary>The user was let in, and neither left nor was removed. He may be missing.</summary>
    public bool Belongs(string userId) => missing.Contains(userId) || lobbyMembers.Find(userId) != null;

    /// <summary>Backend ids of all who belong to the party, the missing last.</summary>
    public IReadOnlyList<string> ListAll() => [.. lobbyMembers.Select(static member => member.UserId), .. missing];

    /// <summary>The owner removes a member, who is told like all others. He may be missing.</summary>
    public void RemoveMember(string userId)
    {
        missing.Remove(userId);
        TellMembers((chat, id) => chat.RemoveFromLobby(id, userId, lobbyId, term), except: lobbyOwner);
        TakeOut(userId);
        if (userId != lobbyOwner)
            ChangeTalk();
    }

    /// <summary>Somebody who is gone has left, and isn't expected back.</summary>
    internal void Forget(string userId)
    {
        if (missing.Remove(userId))
            ChangeTalk();
    }

    /// <summary>
    /// A member is gone from the party's chat channel. Every copy notices that by itself: word of it could reach the member when he is back
    /// already. When it was the owner, every copy also chooses the same next one.
    /// </summary>
    public void CheckMissingMember(string missingLobbyId, string userId)
    {
        if (missingLobbyId != lobbyId || userId == PlayFabService.OwnId || lobbyMembers.Find(userId) == null)
            return;

        var wasOwner = userId == lobbyOwner;
        if (wasOwner && lobbyMembers.FirstOrDefault(member => member.UserId != userId) is { } next)
            (lobbyOwner, term) = (next.UserId, term + 1);
        missing.Add(userId);
        TakeOut(userId);
        if (!wasOwner)
            return;

        if (!InGame)
            CancelStart();
        DispatchOwner();
        Dispatch(NotificationType.UpdateLobbyTeams);
    }

    /// <summary>The other copy has a later owner. Of two with the same term, all take the one with the lower id.</summary>
    /// <remarks>The distance tells which term is later, so nobody ends the count by beginning the highest one.</remarks>
    internal bool IsOlderThan(int otherTerm, string otherOwner) =>
        otherTerm - term > 0 || (otherTerm == term && string.CompareOrdinal(otherOwner, lobbyOwner) < 0);

    /// <summary>The owner begins a term of his own, later than this copy's and that of another.</summary>
    internal void BeginTerm(int other) => term = (other - term > 0 ? other : term) + 1;

    /// <summary>Nobody looks for the party's match any more, or calls members there.</summary>
    internal void CancelStart()
    {
        if (!waitPlayersInRoom)
            return;

        WaitPlayersInRoom = false;
        Dispatch(NotificationType.OnLobbyGameCancel);
    }

    public void TransferOwnershipTo(string userId)
    {
        if (IsSettled || !IsOwner || userId == lobbyOwner || lobbyMembers.Find(userId) == null)
            return;

        (lobbyOwner, term) = (userId, term + 1);
        DispatchOwner();
        AssignTeams();
        SendLobbyInfoToMembers(false);
    }

    /// <summary>A member's name, picture or rank may have changed since joining.</summary>
    public void UpdateMember(string userId, string name, int avatarId, int rating)
    {
        if (lobbyMembers.Find(userId) is not { } member || member.Look == (name, avatarId, rating))
            return;

        member.Look = (name, avatarId, rating);
        Dispatch(NotificationType.UpdateLobbyTeams);
        if (!IsOwner)
            chatService?.JoinLobby(lobbyOwner, rating, this);
        else if (!IsSettled)
            // While a match starts or runs, the members aren't told; they hear of it after the match.
            TellLater();
    }

    /// <param name="status">1 while the member has the party's screen open.</param>
    public void UpdateMemberStatus(string? senderId, string userId, int status)
    {
        if (lobbyMembers.Find(userId) is not { } member)
            return;

        member.Status = status;
        if (IsOwner)
            TellMembers((chat, id) => chat.UpdateLobbyMemberStatus(id, userId, status));
        else if (senderId == PlayFabService.OwnId)
            chatService?.UpdateLobbyMemberStatus(lobbyOwner, userId, status);
    }

    /// <summary>Notes whether a member's microphone is on. False when that is no news.</summary>
    public bool NoteMicrophone(string userId, bool isOn)
    {
        if (lobbyMembers.Find(userId) is not { } member || member.IsMicrophoneOn == isOn)
            return false;

        member.IsMicrophoneOn = isOn;
        return true;
    }

    /// <summary>Takes over from an older copy what no message tells, and the local player, if the sender hasn't heard yet that he is back.</summary>
    /// <returns>False when the player was missing.</returns>
    internal bool GoOnFrom(TeamLobby before)
    {
        var isKnown = true;
        if (before.lobbyMembers.Find(PlayFabService.OwnId) is { } own)
        {
            var there = lobbyMembers.Find(own.UserId);
            isKnown = there is not null;
            if (there is null)
            {
                missing.Remove(own.UserId);
                lobbyMembers.Add(own.Copy());
                AssignTeams();
            }
            else if (lobbyOwner == before.lobbyOwner)
            {
                // The owner was told already if this is out of date. Another one has still to hear it.
                there.Look = own.Look;
            }
        }

        foreach (var member in lobbyMembers)
            member.IsMicrophoneOn = before.lobbyMembers.Find(member.UserId) is { IsMicrophoneOn: true };
        return isKnown;
    }

    /// <summary>A match has started, in the room that the local player is in. The party plays it if other members can come there.</summary>
    public void StartGame()
    {
        InGame = true;
        // Until the room has a clock, any time says that the match runs.
        StartGameTime = Network.Client.CurrentRoom is not { IsOpenMatch: true } room ? 0 : room.StartTime > 0 ? room.StartTime : 1;
        TellMembers((chat, id) => chat.StartLobbyGame(id));
    }

    /// <summary>
    /// Returns false when the party ended with the match, because the local player left the match early. A player alone in the party stays
    /// in it.
    /// </summary>
    public bool EndGame(bool disconnect, bool forcedExit)
    {
        if (!InGame)
        {
            if (IsShared)
                parties?.Leave(this, false);
            return true;
        }

        StartGameTime = 0;
        InGame = false;
        WaitPlayersInRoom = false;
        // Members who are back already hear that it is over.
        if (IsOwner)
            SendLobbyInfoToMembers(false);
        if (!IsShared || (!disconnect && !forcedExit))
            return true;

        parties?.Leave(this, true);
        return false;
    }

    /// <summary>The match has a result. Members who aren't in it hear so, while the others still read.</summary>
    public void TellResult()
    {
        if (!InGame)
            return;
        StartGameTime = 0;
        // A private match has waited for its members to the end.
        waitPlayersInRoom = false;
        // Somebody who isn't in the match may own the party by now.
        if (!IsOwner)
            chatService?.SendGameInfo(lobbyOwner);
        else
            SendLobbyInfoToMembers(false);
    }

    /// <summary>
    /// The owner tells all members how the party stands, soon, and once for all that is new by then. Six who come home together would make him write more
    /// than anybody may.
    /// </summary>
    internal void TellLater() => hasNews = true;

    /// <returns>True when there was something to tell.</returns>
    internal bool TellNews()
    {
        var tells = hasNews && IsOwner;
        hasNews = false;
        if (tells)
            SendLobbyInfoToMembers(false);
        return tells;
    }

    public void SendLobbyInfoToMembers(bool forJoin)
    {
        foreach (var member in lobbyMembers.ToList())
            chatService?.SendLobbyInfo(member.UserId, this, forJoin);
    }

    /// <summary>Ends the party when nobody is left or the local player is the one who goes.</summary>
    private void TakeOut(string userId)
    {
        if (lobbyMembers.Remove(userId) is not { } gone)
            return;

        if (MembersCount == 0 || PlayFabService.OwnId is not { } me || me == userId)
        {
            parties?.Leave(this, false);
            return;
        }

        Dispatch(NotificationType.OnMemberLeaveLobby, new LobbyMemberParams(gone.UserId, gone.UserName));
        AssignTeams();
    }

    /// <summary>Sends something to all members, if this client is the owner's. The owner's message to himself is ignored.</summary>
    private void TellMembers(Action<IChatService, string> tell, string? except = null)
    {
        if (chatService == null || !IsOwner)
            return;
        foreach (var member in lobbyMembers.ToList())
            if (member.UserId != except)
                tell(chatService, member.UserId);
    }

    /// <summary>Whoever belongs to the party no more doesn't hear it any more either.</summary>
    private void ChangeTalk()
    {
        if (!IsOwner)
            return;
        talk = NameTalk();
        SendLobbyInfoToMembers(false);
    }

    private static string NameTalk() => RandomNumberGenerator.GetHexString(32);

    private void DispatchOwner() => Dispatch(NotificationType.OnLobbyOwnerChanged, new LobbyMemberParams(lobbyOwner, OwnerName));

    private static void Dispatch(NotificationType type, LobbyMemberParams? sent = null) => App.SharedNotificationDispatcher?.Dispatch(type, sent);
}
