using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public sealed class UpdateFriendsNotificationParams : NotificationParams
{
    /// <summary>The friend's backend id.</summary>
    public string FriendID { get; private init; } = "";

    public FriendUpdateType UpdateType { get; private init; }

    public FriendStatus LastFriendStatus { get; private init; }

    public object? ExtraData { get; private init; }

    public static UpdateFriendsNotificationParams Create(string friendID, FriendUpdateType updateType, FriendStatus lastFriendStatus, object? extraData = null) =>
        new() { FriendID = friendID, UpdateType = updateType, LastFriendStatus = lastFriendStatus, ExtraData = extraData };

    public override string ToString() => $"[UpdateFriendsNotificationParams] {FriendID}, {LastFriendStatus}, {UpdateType}";
}
