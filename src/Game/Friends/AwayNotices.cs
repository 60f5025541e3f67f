using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Friends;

/// <summary>Turns the messages that others sent while the player was away into what the chat would have made of them.</summary>
internal sealed class AwayNotices(IPlayFabService playFab, IFriendService friends, INotificationDispatcher bus)
{
    public const string FriendRequest = "Friend invite", PartyInvitation = "Invite in lobby", GameInvitation = "Invite in game";

    public void Take(PushMessage push)
    {
        if (TitledMessagePattern.Parse(push.Text) is not { } message)
            return;
        switch (message.title)
        {
            case FriendRequest when UserDBManager.userFriends.GetFriendRecord(push.SenderId, true) is null:
                Introduce(push.SenderId);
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

    /// <summary>The message names its sender too, but only the server can be believed about the sender's name and picture.</summary>
    private void Introduce(string id) => playFab.GetUserPublicData(id, (name, avatar, _, _) =>
    {
        if (name is not null)
            friends.OnFriendInvite(id, name, avatar, OnlineStatus.Offline, false, false);
    });

    private void Tell(FriendRecivedInfoType type, UserFriendRecord friend) =>
        bus.Dispatch(NotificationType.OnFriendRecivedInfo, new FriendNewsParams(type, friend.friendID, friend.friendName, friend.friendAvaId));
}
