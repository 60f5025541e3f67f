using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Friends;

// What friends say, and those who want to be some.
public sealed partial class FriendService
{
    /// <summary>Whose requests the player has been told of. Whoever takes his back and asks again only stands in the list.</summary>
    private readonly HashSet<string> toldOf = [];

    public void OnFriendInvite(string friendId, string nickName, int avaId, int onlineStatus, bool flag, bool joinGameDisabled)
    {
        if (string.IsNullOrWhiteSpace(friendId))
            return;
        var status = Friends.GetFriendStatus(friendId);
        if (status.IsWantedHere())
        {
            Befriend(friendId, status, nickName, avaId);
            chat.ConfirmFriendInvite(friendId);
        }
        else if (status.HasFlag(FriendStatus.PlayerRejected))
        {
            chat.RejectFriendInvite(friendId, RejectFriendType.None);
        }
        else if (status == FriendStatus.None && Friends.IsFull)
        {
            chat.RejectFriendInvite(friendId, RejectFriendType.FriendsLimitExceeded);
        }
        else
        {
            if (status == FriendStatus.None && toldOf.Add(friendId))
                TellReceived(FriendRecivedInfoType.InviteFriend, friendId, nickName, avaId);
            UpdateFriendData(friendId, FriendStatus.WaitPlayerConfirmation, nickName, avaId, autoSave: true, friend =>
            {
                friend.onlineStatus = onlineStatus;
                friend.joinGameDisabled = joinGameDisabled;
            });
        }
    }

    public void OnFriendRejectInvite(string friendId, string nickName, int avaId, int reason)
    {
        if (Friends.GetFriendStatus(friendId) == FriendStatus.None)
            return;
        Save(friendId, FriendStatus.FriendRejected, nickName, avaId);
        chat.RejectFriendConfirm(friendId);
    }

    public void OnRejectFriendConfirm(string friendId, string nickName, int avaId) => RemoveFriend(friendId);

    public void OnFriendConfirmInvite(string friendId, string nickName, int avaId)
    {
        if (string.IsNullOrWhiteSpace(friendId))
            return;
        var status = Friends.GetFriendStatus(friendId);
        if (status.IsWantedHere())
        {
            Befriend(friendId, status, nickName, avaId);
            // The friend has agreed, but doesn't know yet that this player has too.
            chat.UpdateFriendInfo(friendId, FriendStatus.Confirmed);
        }
        else if (status.HasFlag(FriendStatus.PlayerRejected))
        {
            RemoveFriend(friendId);
        }
        else
        {
            TakeRequest(friendId, status, nickName, avaId);
        }
    }

    public void OnUpdateFriendInfo(string friendId, string nickName, int avaId, FriendStatus remoteStatus)
    {
        if (string.IsNullOrWhiteSpace(friendId) || remoteStatus == FriendStatus.None)
            return;
        var status = Friends.GetFriendStatus(friendId);
        if (status.HasFlag(FriendStatus.PlayerRejected))
        {
            chat.RejectFriendInvite(friendId, RejectFriendType.None);
        }
        else if (status != FriendStatus.None)
        {
            Save(friendId, Agree(status, remoteStatus), nickName, avaId);
        }
        else if (remoteStatus == FriendStatus.Confirmed && TakeRequest(friendId, status, nickName, avaId))
        {
            // The sender claims that this player has asked for the friendship. It is taken as a request, or anybody could become a friend
            // that way.
            chat.UpdateFriendInfo(friendId, FriendStatus.WaitPlayerConfirmation);
        }
    }

    /// <returns>How the friendship stands here once the other's view is known; None changes nothing.</returns>
    private static FriendStatus Agree(FriendStatus here, FriendStatus there) => there switch
    {
        // The friend sees an open request from this player. That is true only if this player has asked or agreed.
        FriendStatus.WaitPlayerConfirmation when here.IsWantedHere() => FriendStatus.WaitFriendConfirmation,
        FriendStatus.Confirmed when here == FriendStatus.PlayerConfirmed => FriendStatus.Confirmed,
        _ => FriendStatus.None,
    };

    /// <summary>The sender counts this player as a friend. For this player it is a request that waits for an answer.</summary>
    /// <returns>False when the player's list of friends is full.</returns>
    private bool TakeRequest(string friendId, FriendStatus status, string nickName, int avaId)
    {
        if (status == FriendStatus.None && Friends.IsFull)
        {
            chat.RejectFriendInvite(friendId, RejectFriendType.FriendsLimitExceeded);
            return false;
        }

        Save(friendId, FriendStatus.WaitPlayerConfirmation, nickName, avaId);
        return true;
    }

    /// <summary>
    /// Both have agreed. A player who was waiting for the friend's answer is told once, even if each had asked the other.
    /// </summary>
    private void Befriend(string friendId, FriendStatus status, string nickName, int avaId)
    {
        if (status.HasFlag(FriendStatus.WaitFriendConfirmation))
            TellReceived(FriendRecivedInfoType.InviteFriendConfirm, friendId, nickName, avaId);
        Save(friendId, FriendStatus.Confirmed, nickName, avaId);
    }

    private void Save(string friendId, FriendStatus status, string nickName, int avaId) =>
        UpdateFriendData(friendId, status, nickName, avaId, autoSave: true);

    private void TellReceived(FriendRecivedInfoType type, string friendId, string nickName, int avaId) =>
        parties.Tell(type, friendId, nickName, avaId);
}
