using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Parties;

// How players come together. Only the owner can let somebody in, but any member may invite, and be asked. So one message,
// InviteToLobby, travels for three reasons:
// - to somebody who is invited;
// - to the other members, with the id of the one who was invited ("announced"), so that the owner lets him in;
// - as the answer to JoinLobby from a member who isn't the owner ("the way"): it names the owner, who is to be asked instead.
public sealed partial class PartyService
{
    private readonly JoinRequest request = new();

    public bool IsAsking => request.IsOpen;

    /// <summary>The player still waits to be let in, and hasn't gone into a match meanwhile.</summary>
    private bool IsComing => request.IsOpen && !netService.IsInMatch;

    public void Ask(string memberId, string? inviter = null)
    {
        // In a party with others, the request only tells its owner the player's present name, picture and rating.
        if (Current is not { IsShared: true } own)
        {
            request.Begin(memberId, UserDBManager.userFriends.GetFriendRecord(memberId, true)?.friendName ?? inviter);
            netService.StopSearch();
            if (!chatService.IsConnected)
                TellWaiting();
        }
        else if (own.LobbyOwner != memberId)
        {
            chatService.LeaveLobby(memberId);
            return;
        }
        AskForParty(memberId);
    }

    /// <summary>What was asked while one of both lines was broken may not have arrived, as on a machine that has slept.</summary>
    public void AskAgain(string memberId)
    {
        if (!IsComing || request.Member != memberId)
            return;
        request.Prolong();
        AskForParty(memberId);
    }

    public void OnInviteToLobby(
        string userId, string nickName, int avatarId, string? ownerId, bool fromJoin, string? invitedUserId, string? invitedUserName, string? partyId)
    {
        if (string.IsNullOrWhiteSpace(ownerId) || PlayFabService.OwnId is not { } me)
            return;
        if (fromJoin)
        {
            TakeWay(userId, nickName, ownerId);
        }
        else if (string.IsNullOrWhiteSpace(invitedUserId) || invitedUserId == me)
        {
            TakeInvitation(userId, nickName, avatarId, ownerId, partyId);
        }
        else if (Current?.GetLobbyMember(userId) is not null)
        {
            guests.Announce(invitedUserId);
            Dispatch(NotificationType.OnMemberInviteToLobby, new LobbyChoiceParams(me, nickName, invitedUserName));
        }
    }

    public void OnJoinLobby(string userId, string nickName, int avatarId, int rating, string? partyId, string? talk)
    {
        // Who names a party asks how that one stands. In another one he isn't a guest.
        var wantsIn = string.IsNullOrWhiteSpace(partyId);
        if (wantsIn && request.IsOpenTo(userId) && !netService.IsInMatch)
        {
            // Each has asked to join the other. The one with the lower id lets the other in, if need be into a new party.
            if (string.CompareOrdinal(PlayFabService.OwnId, userId) > 0)
                return;
            if (Current is null)
            {
                Open(null, null);
                ShowPage();
            }
        }
        if (Current is not { } party)
            ShowFormerParty(userId, partyId);
        else if (party.LobbyID == partyId)
            TakeBack(party, userId, nickName, avatarId, rating, talk);
        else if (party.GetLobbyMember(userId) is not null)
            Receive(party, userId, nickName, avatarId, rating);
        else if (!wantsIn || !MayCome(userId) || party.WaitPlayersInRoom || party.InGame || !MayTellOthers(party, userId))
            Decline(userId);
        else if (!party.IsOwner)
            ShowIn(party, userId, nickName);
        else if (!TryWelcome(party, userId, nickName, avatarId, rating))
            Decline(userId);
    }

    public void OnLeaveLobby(string userId, string nickName)
    {
        if (Current is not { } party || userId == party.LobbyOwner)
            return;
        var wasInvited = guests.Forget(userId);
        if (party.IsOwner && party.GetLobbyMember(userId) is not null)
            LetGo(userId, static (party, id) => party.RemoveMember(id));
        else if (wasInvited)
            Tell(FriendRecivedInfoType.DeclinedLobby, userId, nickName, PictureOf(userId));
    }

    /// <summary>Asks to be let in or, as a member, for the party's state. The message also tells the player's name, picture and rating.</summary>
    private void AskForParty(string memberId) => chatService.JoinLobby(memberId, playerDataService.Rating, request.WasMadeTo(memberId) ? null : Current);

    /// <summary>Only needed while the line is broken: else the answer comes at once.</summary>
    private void TellWaiting()
    {
        if (IsComing)
            Dispatch(NotificationType.ShowNotification, ShowNotificationParams.Waiting(localeService, "ids_team_lobby", "ids_loading", () => IsComing));
    }

    /// <summary>Somebody who isn't in the party doesn't come in. The party's id isn't for him.</summary>
    private void Decline(string userId) => chatService.RemoveFromLobby(userId, userId, "", Current?.Term ?? 0);

    /// <summary>Whoever asks makes the player write to the other members, too, if there are any.</summary>
    private bool MayTellOthers(TeamLobby party, string userId) =>
        !party.GetLobbyMembers().Exists(member => member.UserId != userId && member.UserId != PlayFabService.OwnId) || chatService.TakeErrand(userId);

    /// <summary>Whether a sender, who gets any answer himself, may make the player write to this user.</summary>
    private bool MaySendTo(string userId, string sender) => userId == sender || chatService.TakeErrand(sender);

    private bool MayCome(string userId) => guests.MayCome(userId) || IsFriend(userId);

    private bool IsFriend(string userId) => UserDBManager.userFriends.GetFriendStatus(userId).IsWantedHere();

    /// <summary>Somebody invites the player.</summary>
    private void TakeInvitation(string userId, string nickName, int avatarId, string ownerId, string? partyId)
    {
        // He has left the player's party for another one, and the chat is still to tell it.
        if (Current is { } before && before.LobbyID != partyId && before.GetLobbyMember(userId) is not null)
            OnGone(before.LobbyID, userId, hasLeft: true);
        if (Current?.GetLobbyMember(ownerId) is not null)
        {
            // An owner invites no members, so to him the player has left meanwhile, and asks to be let in again. The player may not even have heard
            // yet who owns the party now. When another member invites him, that member only hasn't heard yet that he has joined.
            if (userId == ownerId)
                AskForParty(ownerId);
            return;
        }

        // Strangers are ignored, or anyone who knows the player's id could fill the lobby with notices.
        var isOwnGuest = guests.IsInvited(userId);
        if (!isOwnGuest && !IsFriend(userId))
            return;
        if (netService.IsInMatch || !LobbyInvitationsEnabled)
        {
            Refuse(userId);
        }
        else if (isOwnGuest)
        {
            // Each has invited the other. Whoever is alone joins the other's party; if both are, the one with the higher id does.
            if (Current is not { IsShared: false } || string.CompareOrdinal(PlayFabService.OwnId, userId) <= 0)
                chatService.ShowWayToLobby(userId, Current!.LobbyOwner);
            else if (MaySendTo(ownerId, userId))
                Ask(ownerId, nickName);
        }
        else if (Current is { IsShared: true })
        {
            Refuse(userId);
        }
        else if (!request.IsOpenTo(userId))
        {
            Tell(FriendRecivedInfoType.InviteLobby, ownerId, nickName, avatarId, userId);
        }
    }

    /// <summary>Somebody names the owner of the party that the player wants to join or come back to.</summary>
    /// <param name="userId">Who says so.</param>
    /// <param name="nickName">His name.</param>
    /// <param name="ownerId">Whom to ask.</param>
    private void TakeWay(string userId, string nickName, string ownerId)
    {
        // Only people whom the player has asked or invited may send him anywhere, and members whom he has asked for the party's owner.
        var isOwnGuest = guests.IsInvited(userId);
        if (!request.IsOpenTo(userId) && !isOwnGuest)
        {
            if (questions.Hear(userId) && MaySendTo(ownerId, userId))
                questions.Consult(ownerId);
            return;
        }
        // The owner is asked already. A second request brings a second answer; if the player has left the party by then, he declines it, and
        // that would cancel an invitation that he has got meanwhile.
        if (request.IsOpenTo(ownerId) || !MaySendTo(ownerId, userId))
            return;
        if (Current is not { IsShared: true } own)
        {
            Ask(ownerId, nickName);
        }
        else if (isOwnGuest && own.LobbyOwner != ownerId)
        {
            // Each has invited the other, but the player is in a party with others: he declines and invites once more.
            Refuse(userId);
            chatService.InviteToLobby(userId, own);
        }
    }

    /// <summary>
    /// Somebody asks to join, but the player has no party. Who belongs to the one that he left last is sent to a member who is still there.
    /// </summary>
    private void ShowFormerParty(string userId, string? partyId)
    {
        if (former is { } left && userId != left.Member && (left.Party == partyId || left.Guests.MayCome(userId)))
            chatService.ShowWayToLobby(userId, left.Member);
        else
            Decline(userId);
    }

    /// <summary>
    /// Somebody who takes himself for a member asks how the party stands. He belongs to it if the player's copy says so, or if he knows the talk's
    /// name; else he hears from the owner that he was removed.
    /// </summary>
    private void TakeBack(TeamLobby party, string userId, string nickName, int avatarId, int rating, string? talk)
    {
        var belongs = party.Belongs(userId) || party.Talk == talk;
        if (!party.IsOwner && belongs)
        {
            chatService.SendLobbyInfo(userId, party, false);
            // An owner who was away has missed it if the player has another name or picture since.
            if (userId == party.LobbyOwner)
                AskForParty(userId);
        }
        else if (!party.IsOwner)
        {
            chatService.ShowWayToLobby(userId, party.LobbyOwner);
        }
        else if (party.GetLobbyMember(userId) is not null)
        {
            Receive(party, userId, nickName, avatarId, rating);
        }
        // Who only knows the talk's name may have left, and could come and go without end.
        else if (!belongs || !(party.Belongs(userId) || MayTellOthers(party, userId)) || !TryWelcome(party, userId, nickName, avatarId, rating))
        {
            chatService.RemoveFromLobby(userId, userId, party.LobbyID, party.Term);
        }
    }

    /// <summary>A member sends his new name, picture or rating, or needs the party's state after a break.</summary>
    private void Receive(TeamLobby party, string userId, string nickName, int avatarId, int rating)
    {
        if (!party.IsOwner)
        {
            chatService.ShowWayToLobby(userId, party.LobbyOwner);
            return;
        }
        party.UpdateMember(userId, nickName, avatarId, rating);
        chatService.SendLobbyInfo(userId, party, true);
        // Some may have given him up, if the owner hadn't yet.
        party.TellLater();
    }

    /// <summary>
    /// A friend of this member, who isn't the owner, wants to join: announces him, or the owner would refuse a stranger, and then sends him
    /// there.
    /// </summary>
    private void ShowIn(TeamLobby party, string userId, string nickName)
    {
        AnnounceGuest(party, userId, nickName);
        chatService.ShowWayToLobby(userId, party.LobbyOwner);
    }

    /// <summary>The owner lets somebody in, unless the party is full.</summary>
    private bool TryWelcome(TeamLobby party, string userId, string nickName, int avatarId, int rating)
    {
        var added = party.AddMember(userId, nickName, avatarId, rating);
        if (added == AddLobbyMemberResult.LobbyIsFull)
            return false;
        if (added == AddLobbyMemberResult.Success)
            NoteForChat(userId, nickName, "ids_lobbychat_join");
        request.End();
        guests.Forget(userId);
        ExpectMembers(party);
        Tell(FriendRecivedInfoType.JoinedLobby, userId, nickName, avatarId);
        return true;
    }

    /// <summary>Declines an invitation. Only its sender hears it: he may have named anybody as the party's owner.</summary>
    private void Refuse(string userId) => chatService.LeaveLobby(userId);
}
