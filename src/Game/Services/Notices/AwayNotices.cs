using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Makes of the messages that others send to an absent player what the chat would have made of them.</summary>
internal sealed class AwayNotices(IPlayFabService playFab, IChatService chat, INotificationDispatcher bus)
{
    public const string FriendRequest = "Friend invite", PartyInvitation = "Invite in lobby", GameInvitation = "Invite in game";

    public void Take(PushMessage push)
    {
        if (TitledMessagePattern.Parse(push.Text) is not { } message)
            return;
        switch (message.title)
        {
            case FriendRequest when UserDBManager.userFriends.GetFriendRecord(push.SenderId, true) is null:
                Introduce(push.SenderId, message.body);
                break;
            case PartyInvitation when FindFriend(push.SenderId) is { } friend:
                Tell(friend.onlineStatus == OnlineStatus.InParty ? FriendRecivedInfoType.InviteLobby : FriendRecivedInfoType.MissedLobby, friend);
                break;
            case GameInvitation when FindFriend(push.SenderId) is { } friend:
                Tell(FriendRecivedInfoType.MissedGame, friend);
                break;
        }
    }

    private static UserFriendRecord? FindFriend(string id) =>
        UserDBManager.userFriends.GetFriendRecord(id, true) is { } friend && friend.FriendStatus.HasFlag(FriendStatus.PlayerConfirmed) ? friend : null;

    /// <summary>The message only says a name. Whether it is the sender's, and how he looks, the server knows.</summary>
    private void Introduce(string id, string body)
    {
        var end = body.LastIndexOf('\'');
        if (end < 2 || body[0] != '\'')
            return;
        playFab.GetAccountInfoByNickname(body[1..end], account =>
        {
            if (account?.PlayerId == id)
                chat.OnFriendInvite(id, account.DisplayName ?? "", AvatarsData.IdOf(account.AvatarUrl), OnlineStatus.Offline, false, false);
        });
    }

    private void Tell(FriendRecivedInfoType type, UserFriendRecord friend) =>
        bus.Dispatch(NotificationType.OnFriendRecivedInfo, new NotificationParams(new object[] { type, friend.friendID, friend.friendName, friend.friendAvaId }));
}
