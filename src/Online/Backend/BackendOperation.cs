namespace Sixfold.Online.Backend;

/// <summary>First byte of a request. Numbers are part of the protocol.</summary>
internal enum BackendOperation : byte
{
    LoginWithDeviceId = 1,
    LoginWithCustomId,
    LoginWithIdentity,
    SignIn,
    GetRealtimeToken,
    LinkIdentity = 7,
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

    /// <summary>Answers with what a device has to sign.</summary>
    GetChallenge,
    LoginWithDevice,
    LinkDevice,
    ChangeUserData,
}
