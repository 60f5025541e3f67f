using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Social;

// Online status: friends hear the player's, and the server is told whose he wants to hear.
public sealed partial class ChatService
{
    private IMatchEntrance entrance = null!;

    /// <summary>What friends were told last of <see cref="IMatchEntrance.IsJoinGameDisabled"/>.</summary>
    private bool isClosedTold;

    /// <summary>Friends whose status the player wants to hear or no longer wants to hear, as far as the server hasn't been told.</summary>
    private Dictionary<string, FriendUpdateType> friendsNeedUpdate = [];

    private string StatusMessage => $"0:{(entrance.IsJoinGameDisabled ? 1 : 0)}:";

    public override void Run()
    {
        base.Run();
        (party, entrance) = (Owner.Get<IChatParty>()!, Owner.Get<IMatchEntrance>()!);
        playFabService.OnRealtimeToken += Connect;
        UserDBManager.ProfileReplaced += WatchAllFriends;
        Subscribe(NotificationType.OnFriendsListUpdate, (_, sent) =>
        {
            if (sent is UpdateFriendsNotificationParams { UpdateType: FriendUpdateType.Add or FriendUpdateType.Remove } change)
                friendsNeedUpdate[change.FriendID] = change.UpdateType;
        });
    }

    private void WatchAllFriends() => friendsNeedUpdate = UserDBManager.userFriends
        .Where(friend => friend.FriendStatus != FriendStatus.None && !friend.FriendStatus.HasFlag(FriendStatus.FriendRejected))
        .ToDictionary(friend => friend.friendID, _ => FriendUpdateType.Add);

    /// <summary>A match also closes to friends when its time runs low. No event tells that, so it is looked for here.</summary>
    private void TellOfWay()
    {
        if (IsConnected && entrance.IsJoinGameDisabled != isClosedTold)
            SetOnlineStatus(-1);
    }

    private void TellFriendChanges()
    {
        if (friendsNeedUpdate.Count == 0)
            return;
        var changes = friendsNeedUpdate.ToLookup(change => change.Value, change => change.Key);
        friendsNeedUpdate.Clear();
        if (changes.Contains(FriendUpdateType.Add))
            chatClient.AddFriends(changes[FriendUpdateType.Add]);
        if (changes.Contains(FriendUpdateType.Remove))
            chatClient.RemoveFriends(changes[FriendUpdateType.Remove]);
    }
}
