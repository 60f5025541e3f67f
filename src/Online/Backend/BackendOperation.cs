namespace Sixfold.Online.Backend;

/// <summary>First byte of a request. Numbers are part of the protocol.</summary>
internal enum BackendOperation : byte
{
    LoginWithDeviceId = 1,
    LoginWithCustomId,
    LoginWithIdentity,
    SignIn,
    GetRealtimeToken,
    LinkDeviceId,
    LinkIdentity,
    UnlinkIdentity,
    FindIdentityOwners,
    GetAccountInfo,
    GetAccountInfoByName,
    UpdateDisplayName,
    UpdateAvatarUrl,
    GetUserData,
    SetUserData,
    GetTitleData,
    UpdateStatistic,
    GetLeaderboard,
    GetLeaderboardAroundPlayer,
    AddFriend,
    RemoveFriend,
    GetFriends,
    SendPush,

    /// <summary>Answers as soon as there is one, or empty after some seconds.</summary>
    ReceivePushes,
}
