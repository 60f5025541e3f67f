using Sixfold.Game.Core;

namespace Sixfold.Game.Friends;

/// <summary>A friend has come, gone or begun something else. Both are values of <see cref="Social.OnlineStatus"/>.</summary>
public sealed class FriendOnlineParams(string friendId, int now, int before) : NotificationParams
{
    public string FriendId => friendId;

    public int Now => now;

    public int Before => before;
}
