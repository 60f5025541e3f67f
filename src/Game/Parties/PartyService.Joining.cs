using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

// How players come together: invitations, requests, and the way that others show.
public sealed partial class PartyService
{
    /// <summary>For a way into a party: without a word by then there is nobody left who could show it.</summary>
    private const double SecondsForAnswer = 10;

    private const FriendStatus AgreedHere = FriendStatus.WaitFriendConfirmation | FriendStatus.PlayerConfirmed;

    /// <summary>Whose party the player wants into, and until when an answer counts.</summary>
    private (string Member, double Until) wanted = ("", 0);

    /// <summary>He was told that he can't come. An answer that crosses with that still lets him in.</summary>
    private bool wasRefused;

    public void Ask(string memberId)
    {
        // Whoever is in a party already only shows its owner how he looks by now.
        if (Current is not { IsShared: true } own)
        {
            wanted = (memberId, World.Clock.RealNow + SecondsForAnswer);
            wasRefused = false;
            StopSearch();
        }
        else if (own.LobbyOwner != memberId)
        {
            chatService.LeaveLobby(memberId);
            return;
        }
        AskForParty(memberId);
    }

    public void OnInviteToLobby(
        string userId, string nickName, int avatarId, string? ownerId, bool fromJoin, string? invitedUserId, string? invitedUserName)
    {
        if (string.IsNullOrWhiteSpace(ownerId) || PlayFabService.OwnId is not { } me)
            return;
        var isCalled = guests.IsCalled(userId);
        if (fromJoin)
        {
            TakeWay(userId, ownerId, isCalled);
        }
        else if (!string.IsNullOrWhiteSpace(invitedUserId) && invitedUserId != me)
        {
            if (Current?.GetLobbyMember(userId) is null)
                return;
            guests.Announce(invitedUserId);
            Dispatch(NotificationType.OnMemberInviteToLobby, new NotificationParams(new object?[] { me, nickName, invitedUserName }));
        }
        else if (Current is { } own && own.LobbyOwner == ownerId)
        {
            // An owner calls nobody who is with him: this member was missed. Others may not know yet that he is there.
            if (userId == ownerId)
                AskForParty(ownerId);
        }
        else if (!isCalled && !IsFriend(userId))
        {
            // Whoever reads a player's id somewhere could fill his lobby with notices.
        }
        else if (IsInMatch || !chatService.LobbyInvitationsEnabled)
        {
            Refuse(userId, ownerId);
        }
        else if (isCalled)
        {
            // Each has called the other. Whoever is alone goes, and of two the same one on both sides.
            if (Current is { IsShared: false } && string.CompareOrdinal(me, userId) > 0)
                Ask(ownerId);
            else
                ShowWay(userId, Current!.LobbyOwner);
        }
        else if (Current is { IsShared: true })
        {
            Refuse(userId, ownerId);
        }
        else if (!IsWanted(userId))
        {
            Tell(FriendRecivedInfoType.InviteLobby, ownerId, nickName, avatarId);
        }
    }

    public void OnJoinLobby(string userId, string nickName, int avatarId, int rating)
    {
        if (IsWanted(userId) && !IsInMatch)
        {
            // Each has asked the other: one takes the other in, the same on both sides, also when he has just closed his own party.
            if (string.CompareOrdinal(PlayFabService.OwnId, userId) > 0)
                return;
            if (Current is null)
            {
                Open(null, null);
                ShowPage();
            }
        }
        if (Current is not { } party)
            ShowFormerParty(userId);
        else if (userId == party.LobbyOwner)
            // He was away, and asks who leads by now. Nobody has missed him.
            ShowWay(userId, userId);
        else if (party.GetLobbyMember(userId) is not null)
            Receive(party, userId, nickName, avatarId, rating);
        else if (!MayCome(userId) || (!guests.IsLost(userId) && (party.WaitPlayersInRoom || party.InGame)))
            chatService.RemoveFromLobby(userId, userId);
        else if (!party.IsOwner)
            ShowIn(party, userId, nickName);
        else if (party.AddMember(userId, nickName, avatarId, rating) == AddLobbyMemberResult.LobbyIsFull)
            chatService.RemoveFromLobby(userId, userId);
        else
            Welcome(party, userId, nickName, avatarId);
    }

    public void OnLeaveLobby(string userId, string nickName)
    {
        if (Current is not { } party || userId == party.LobbyOwner)
            return;
        var wasCalled = guests.Refuse(userId);
        if (party.IsOwner && party.GetLobbyMember(userId) is not null)
            LetGo(userId, static (party, id) => party.RemoveMember(id));
        else if (wasCalled)
            Tell(FriendRecivedInfoType.DeclinedLobby, userId, nickName, PictureOf(userId));
    }

    /// <summary>Asks for the party, or shows its owner how the player looks by now.</summary>
    private void AskForParty(string memberId) => chatService.Send("", ChatMessageType.JoinLobby, memberId, null, playerDataService.Rating);

    private void ShowWay(string userId, string ownerId) => chatService.Send("", ChatMessageType.InviteToLobby, userId, null, ownerId, "1", null, null);

    private bool IsWanted(string memberId) => !wasRefused && WasAsked(memberId);

    private bool WasAsked(string memberId) => wanted.Member == memberId && World.Clock.RealNow < wanted.Until;

    private bool MayCome(string userId) => guests.MayCome(userId) || IsFriend(userId);

    private bool IsFriend(string userId) => (playerDataService.GetFriendStatus(userId) & AgreedHere) != 0;

    /// <summary>Somebody whom the player has asked shows him the way to the owner.</summary>
    private void TakeWay(string userId, string ownerId, bool isCalled)
    {
        if (comingBack is { } way && way.Asked == userId)
        {
            if (ownerId == PlayFabService.OwnId)
                Stand(isOwner: true);
            else
                way.Follow(ownerId);
            return;
        }
        // Whom the player asked or called himself knows the way. Nobody else does.
        if (!IsWanted(userId) && !isCalled)
            return;
        // One request is enough: a second answer may find the player gone again, and his no to it would end a new invitation.
        if (IsWanted(ownerId))
            return;
        if (Current is not { IsShared: true } own)
        {
            Ask(ownerId);
        }
        else if (isCalled && own.LobbyOwner != ownerId)
        {
            // He called somebody who has called him, and isn't free. Then the other may follow.
            Refuse(userId, ownerId);
            chatService.InviteToLobby(userId, own.LobbyOwner, null, null);
        }
    }

    /// <summary>The player has left his party to others. Whom he had called finds them all the same.</summary>
    private void ShowFormerParty(string userId)
    {
        if (former is { } left && left.Guests.MayCome(userId))
            ShowWay(userId, left.Member);
        else
            chatService.RemoveFromLobby(userId, userId);
    }

    /// <summary>A member who asks has a new name or picture, or he was away and needs the party's state.</summary>
    private void Receive(TeamLobby party, string userId, string nickName, int avatarId, int rating)
    {
        if (!party.IsOwner)
        {
            ShowWay(userId, party.LobbyOwner);
            return;
        }
        party.UpdateMember(userId, nickName, avatarId, rating);
        chatService.SendLobbyInfo(userId, party, true);
    }

    /// <summary>The owner doesn't know whom his members know, so he hears of him first.</summary>
    private void ShowIn(TeamLobby party, string userId, string nickName)
    {
        if (!guests.IsLost(userId))
            AnnounceGuest(party, userId, nickName);
        ShowWay(userId, party.LobbyOwner);
    }

    private void Welcome(TeamLobby party, string userId, string nickName, int avatarId)
    {
        wanted = default;
        guests.Forget(userId);
        ExpectMembers(party);
        Tell(FriendRecivedInfoType.JoinedLobby, userId, nickName, avatarId);
    }

    private void Refuse(string userId, string ownerId)
    {
        chatService.LeaveLobby(ownerId);
        if (userId != ownerId)
            chatService.LeaveLobby(userId);
    }

    /// <summary>Nobody has answered in time.</summary>
    private void GiveUpAsking()
    {
        if (wanted.Until <= 0 || World.Clock.RealNow <= wanted.Until)
            return;
        var member = wanted.Member;
        wanted = default;
        if (!wasRefused)
            TellOfRefusal(member, UserDBManager.userFriends.GetFriendRecord(member, true)?.friendName ?? "");
    }
}
