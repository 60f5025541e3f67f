

namespace Sixfold.Game.Core;

/// <summary>A friend, or somebody who wants to be one, has sent something or done something that concerns the player.</summary>
public sealed class FriendNewsParams(FriendRecivedInfoType type, string friendId, string friendName, int avatarId, string? sender = null) : NotificationParams
{
    public FriendRecivedInfoType Type => type;

    public string FriendId => friendId;

    /// <summary>Who makes the game tell it: the friend himself, unless another one speaks of him.</summary>
    public string Sender => sender ?? friendId;

    public string FriendName => friendName;

    public int AvatarId => avatarId;
}
