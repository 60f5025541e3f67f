namespace Sixfold.Game.Friends;

/// <summary>Why a request for friendship was refused.</summary>
public enum RejectFriendType
{
    None = 0,

    /// <summary>The player who was asked has no room for another friend.</summary>
    FriendsLimitExceeded = 1,
}
