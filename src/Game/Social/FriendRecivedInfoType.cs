namespace Sixfold.Game.Social;

/// <summary>What a friend has sent.</summary>
public enum FriendRecivedInfoType
{
    /// <summary>He asks to be a friend.</summary>
    InviteFriend = 0,

    /// <summary>He agreed to be one.</summary>
    InviteFriendConfirm = 1,

    /// <summary>He asks into his party.</summary>
    InviteLobby = 2,
}
