namespace Sixfold.Game.Social;

/// <summary>Why a request for friendship was refused.</summary>
public enum RejectFriendType
{
    None = 0,

    /// <summary>He has as many friends as one can have.</summary>
    FriendsLimitExceeded = 1,
}
