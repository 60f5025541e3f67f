namespace Sixfold.Online.Backend;

/// <summary>
/// One player's connection to the player backend. Every request answers exactly once, from inside <see cref="Poll"/>,
/// never inside the call that asked, also when it fails. Requests of one client reach the server in the order they were made.
/// </summary>
public sealed class BackendClient : IDisposable
{
    /// <param name="knownServers">File that keeps the certificates of servers met before. Null keeps them for this client's life only.</param>
    public BackendClient(ServerAddress server, string? knownServers = null)
    {
        Server = server;
        _ = knownServers;
    }

    public ServerAddress Server { get; }

    /// <summary>From the first successful login on. A later login replaces the player.</summary>
    public bool IsLoggedIn => PlayerId is not null;

    /// <summary>Null before the first login.</summary>
    public string? PlayerId => null;

    /// <summary>A push came from another player, sent now or while this one was offline. From inside <see cref="Poll"/>.</summary>
    public event Action<PushMessage>? PushReceived { add => throw Missing(); remove => throw Missing(); }

    /// <inheritdoc cref="Rooms.RoomClient.CallbackFailed"/>
    public Action<Exception>? CallbackFailed { get; set; }

    /// <summary>Delivers answers. Once a frame.</summary>
    public void Poll() => throw Missing();

    /// <param name="deviceId">A secret: whoever has it is this player.</param>
    /// <param name="create">Make an account when there is none; otherwise that is <see cref="BackendErrorCode.AccountNotFound"/>.</param>
    public void LoginWithDeviceId(string deviceId, bool create, Action<BackendResult<LoginAnswer>> done) => throw Missing();

    /// <inheritdoc cref="LoginWithDeviceId"/>
    public void LoginWithCustomId(string customId, bool create, Action<BackendResult<LoginAnswer>> done) => throw Missing();

    /// <summary>Logs in as the account that the identity is linked to.</summary>
    /// <param name="code">From <see cref="SignIn"/>.</param>
    public void LoginWithIdentity(string provider, string code, bool create, Action<BackendResult<LoginAnswer>> done) => throw Missing();

    /// <summary>
    /// Signs in at the stand-in identity provider. The first sign-in under a name sets its password. Needs no login.
    /// </summary>
    public void SignIn(string provider, string name, string password, Action<BackendResult<IdentityAnswer>> done) => throw Missing();

    /// <summary>The token for rooms, chat and voice.</summary>
    public void GetRealtimeToken(Action<BackendResult<Credentials>> done) => throw Missing();

    /// <param name="force">Take the device from another account; otherwise that is <see cref="BackendErrorCode.LinkedToOtherAccount"/>.</param>
    public void LinkDeviceId(string deviceId, bool force, Action<BackendResult<Done>> done) => throw Missing();

    /// <inheritdoc cref="LinkDeviceId"/>
    public void LinkIdentity(string provider, string code, bool force, Action<BackendResult<Done>> done) => throw Missing();

    public void UnlinkIdentity(string provider, Action<BackendResult<Done>> done) => throw Missing();

    /// <summary>The accounts that identities are linked to. Identities without one are left out.</summary>
    public void FindIdentityOwners(string provider, IReadOnlyList<string> identityIds, Action<BackendResult<IReadOnlyList<IdentityOwner>>> done) => throw Missing();

    public void GetAccountInfo(string playerId, Action<BackendResult<AccountInfo>> done) => throw Missing();

    /// <summary>Capital and small letters count as the same.</summary>
    public void GetAccountInfoByName(string displayName, Action<BackendResult<AccountInfo>> done) => throw Missing();

    public void UpdateDisplayName(string displayName, Action<BackendResult<Done>> done) => throw Missing();

    public void UpdateAvatarUrl(string avatarUrl, Action<BackendResult<Done>> done) => throw Missing();

    /// <summary>Reads the named keys. Keys without a value are left out, and so are another player's private ones.</summary>
    public void GetUserData(string playerId, IReadOnlyList<string> keys, Action<BackendResult<IReadOnlyDictionary<string, UserDataValue>>> done) => throw Missing();

    /// <summary>Writes one value of the own player. Success means that it is on the server's disk.</summary>
    public void SetUserData(string key, string value, bool isPublic, Action<BackendResult<Done>> done) => throw Missing();

    /// <summary>All that the server's operator has set for this title, such as "AppVersions".</summary>
    public void GetTitleData(Action<BackendResult<IReadOnlyDictionary<string, string>>> done) => throw Missing();

    public void UpdateStatistic(string name, int value, Action<BackendResult<Done>> done) => throw Missing();

    /// <param name="friendsOnly">Rank the own player and his friends only.</param>
    public void GetLeaderboard(string statistic, int start, int count, bool friendsOnly, Action<BackendResult<IReadOnlyList<LeaderboardRow>>> done) => throw Missing();

    /// <summary>Rows around the own player, himself about in the middle. One who has no value yet ranks last, with 0.</summary>
    public void GetLeaderboardAroundPlayer(string statistic, int count, bool friendsOnly, Action<BackendResult<IReadOnlyList<LeaderboardRow>>> done) => throw Missing();

    public void AddFriend(string playerId, Action<BackendResult<Done>> done) => throw Missing();

    public void RemoveFriend(string playerId, Action<BackendResult<Done>> done) => throw Missing();

    public void GetFriends(Action<BackendResult<IReadOnlyList<FriendInfo>>> done) => throw Missing();

    /// <summary>Leaves a message for another player, who gets it now or when he is next online.</summary>
    public void SendPush(string playerId, string title, string body, IReadOnlyDictionary<string, string> data, Action<BackendResult<Done>> done) => throw Missing();

    public void Dispose()
    {
    }

    private static NotSupportedException Missing() => new("The backend client can't do this yet.");
}
