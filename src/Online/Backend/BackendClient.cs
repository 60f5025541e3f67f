using Sixfold.Online.Wire;

namespace Sixfold.Online.Backend;

/// <summary>
/// One player's connection to the player backend. Every request answers exactly once, from inside <see cref="Poll"/>,
/// never inside the call that asked, also when it fails. Requests of one client reach the server in the order they were made.
/// </summary>
public sealed class BackendClient : IDisposable
{
    /// <summary>A signature for one opens no other.</summary>
    internal const string LoginPurpose = "login";

    /// <inheritdoc cref="LoginPurpose"/>
    internal const string LinkPurpose = "link";

    private static readonly TimeSpan PauseAfterFailure = TimeSpan.FromSeconds(2);

    private readonly CallbackGuard guard = new();
    private readonly BackendLink link;
    private readonly WireWriter writer = new();
    private volatile string? session;
    private volatile string? listeningSession;

    /// <param name="knownServers">File that keeps the certificates of servers met before. Null keeps them for this client's life only.</param>
    public BackendClient(ServerAddress server, string? knownServers = null)
    {
        Server = server;
        link = new BackendLink(server, knownServers);
    }

    public ServerAddress Server { get; }

    /// <inheritdoc cref="ServerTrust.WasKnown"/>
    public bool WasServerKnown => link.WasKnown;

    /// <summary>Tells the server from all others, wherever it is: what its certificate is known by. Blank until it was reached.</summary>
    public string ServerFingerprint => link.ServerFingerprint;

    /// <summary>What another server in the known one's place is known by, while it is refused; null otherwise.</summary>
    public string? RefusedFingerprint => link.RefusedFingerprint;

    /// <summary>Why the last login failed; null when it didn't.</summary>
    public BackendError? LoginError { get; private set; }

    /// <summary>Speaks for the player until it runs out; a secret.</summary>
    internal string? Session => session;

    /// <summary>From the first successful login on. A later login replaces the player.</summary>
    public bool IsLoggedIn => PlayerId is not null;

    /// <summary>Null before the first login.</summary>
    public string? PlayerId { get; private set; }

    /// <summary>How things stand with the server. The request that always waits there tells, so it is known within seconds.</summary>
    public BackendPresence Presence { get; private set; }

    /// <inheritdoc cref="BackendLink.IsServerGone"/>
    public bool IsServerGone => link.IsServerGone;

    /// <inheritdoc cref="BackendLink.ServerStart"/>
    public DateTime ServerStart => link.ServerStart;

    /// <summary>A push came from another player, sent now or while this one was offline. From inside <see cref="Poll"/>.</summary>
    public event Action<PushMessage>? PushReceived;

    /// <inheritdoc cref="Rooms.RoomClient.CallbackFailed"/>
    public Action<Exception>? CallbackFailed { get => guard.Failed; set => guard.Failed = value; }

    /// <summary>Delivers answers. Once a frame.</summary>
    public void Poll()
    {
        link.Poll(guard);
        guard.ThrowUnheard();
    }

    /// <param name="create">Make an account when there is none; otherwise that is <see cref="BackendErrorCode.AccountNotFound"/>.</param>
    public void LoginWithDevice(DeviceKey key, bool create, Action<BackendResult<LoginAnswer>> done) =>
        link.SendSigned(BackendOperation.LoginWithDevice, key, LoginPurpose, request => request.Bool(create), () => session, ReadLogin, result => EndLogin(result, done));

    /// <summary>Finds an account from before devices had keys. Link the device's key to it, which ends this login.</summary>
    /// <param name="deviceId">A secret: any program that has it can log in as this player. Not for servers that don't know it yet.</param>
    public void LoginWithDeviceId(string deviceId, Action<BackendResult<LoginAnswer>> done) =>
        Login(Begin(BackendOperation.LoginWithDeviceId).String(deviceId), done);

    /// <inheritdoc cref="LoginWithDeviceId"/>
    public void LoginWithCustomId(string customId, Action<BackendResult<LoginAnswer>> done) =>
        Login(Begin(BackendOperation.LoginWithCustomId).String(customId), done);

    /// <summary>
    /// Logs in as the account that the identity is linked to, so that the device can be linked to it. Pushes for that account wait for the
    /// device's own login.
    /// </summary>
    /// <param name="code">From <see cref="SignIn"/>.</param>
    public void LoginWithIdentity(string provider, string code, bool create, Action<BackendResult<LoginAnswer>> done) =>
        Send(Begin(BackendOperation.LoginWithIdentity).String(provider).String(code).Bool(create), ReadLogin, result => EndLogin(result, done, takesPushes: false));

    /// <summary>
    /// Signs in at the stand-in identity provider. The first sign-in under a name sets its password. Needs no login.
    /// </summary>
    public void SignIn(string provider, string name, string password, Action<BackendResult<IdentityAnswer>> done) =>
        Send(Begin(BackendOperation.SignIn).String(provider).String(name).String(password), (ref WireReader answer) => new IdentityAnswer(provider, answer.String(), answer.String(), answer.String()), done);

    /// <summary>The token for rooms, chat and voice.</summary>
    public void GetRealtimeToken(Action<BackendResult<Credentials>> done) =>
        Send(Begin(BackendOperation.GetRealtimeToken), (ref WireReader answer) => new Credentials(answer.String(), answer.String()), done);

    /// <param name="force">Take the device from another account; otherwise that is <see cref="BackendErrorCode.LinkedToOtherAccount"/>.</param>
    /// <param name="former">Ids that opened the account before; they no longer do.</param>
    public void LinkDevice(DeviceKey key, bool force, IReadOnlyList<string> former, Action<BackendResult<Done>> done) => link.SendSigned(
        BackendOperation.LinkDevice, key, LinkPurpose, request => request.Bool(force).Texts(former), () => session, (ref WireReader _) => new Done(), done);

    /// <inheritdoc cref="LinkDevice"/>
    public void LinkIdentity(string provider, string code, bool force, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.LinkIdentity).String(provider).String(code).Bool(force), done);

    public void UnlinkIdentity(string provider, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.UnlinkIdentity).String(provider), done);

    /// <summary>The accounts that identities are linked to. Identities without one are left out.</summary>
    public void FindIdentityOwners(string provider, IReadOnlyList<string> identityIds, Action<BackendResult<IReadOnlyList<IdentityOwner>>> done) =>
        Send(Begin(BackendOperation.FindIdentityOwners).String(provider).Texts(identityIds), (ref WireReader answer) => answer.List((ref WireReader item) => new IdentityOwner(item.String(), item.String())), done);

    public void GetAccountInfo(string playerId, Action<BackendResult<AccountInfo>> done) =>
        Send(Begin(BackendOperation.GetAccountInfo).String(playerId), ReadAccount, done);

    /// <summary>Capital and small letters count as the same.</summary>
    public void GetAccountInfoByName(string displayName, Action<BackendResult<AccountInfo>> done) =>
        Send(Begin(BackendOperation.GetAccountInfoByName).String(displayName), ReadAccount, done);

    public void UpdateDisplayName(string displayName, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.UpdateDisplayName).String(displayName), done);

    public void UpdateAvatarUrl(string avatarUrl, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.UpdateAvatarUrl).String(avatarUrl), done);

    /// <summary>Reads the named keys. Keys without a value are left out, and so are another player's private ones.</summary>
    public void GetUserData(string playerId, IReadOnlyList<string> keys, Action<BackendResult<IReadOnlyDictionary<string, UserDataValue>>> done) =>
        Send(Begin(BackendOperation.GetUserData).String(playerId).Texts(keys), ReadUserData, done);

    /// <summary>Writes one value of the own player. Success means that it is on the server's disk.</summary>
    public void SetUserData(string key, string value, bool isPublic, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.SetUserData).String(key).String(value).Bool(isPublic), done);

    /// <summary>Writes several values in one step: all of them, or with <see cref="BackendErrorCode.HasChanged"/> none.</summary>
    public void ChangeUserData(IReadOnlyCollection<UserDataChange> changes, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.ChangeUserData).List(changes, (item, change) => item.String(change.Key).String(change.Value).Value(change.Former).Bool(change.IsPublic)), done);

    /// <summary>All that the server's operator has set for this title, such as "AppVersions".</summary>
    public void GetTitleData(Action<BackendResult<IReadOnlyDictionary<string, string>>> done) =>
        Send(Begin(BackendOperation.GetTitleData), (ref WireReader answer) => answer.TextMap(), done);

    public void UpdateStatistic(string name, int value, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.UpdateStatistic).String(name).Int(value), done);

    /// <param name="friendsOnly">Rank only the player and the player's friends.</param>
    public void GetLeaderboard(string statistic, int start, int count, bool friendsOnly, Action<BackendResult<IReadOnlyList<LeaderboardRow>>> done) =>
        Send(Begin(BackendOperation.GetLeaderboard).String(statistic).Int(start).Int(count).Bool(friendsOnly), ReadRows, done);

    /// <summary>Rows around the player, who is about in the middle. A player without a value ranks last, with 0.</summary>
    public void GetLeaderboardAroundPlayer(string statistic, int count, bool friendsOnly, Action<BackendResult<IReadOnlyList<LeaderboardRow>>> done) =>
        Send(Begin(BackendOperation.GetLeaderboardAroundPlayer).String(statistic).Int(count).Bool(friendsOnly), ReadRows, done);

    public void AddFriend(string playerId, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.AddFriend).String(playerId), done);

    public void RemoveFriend(string playerId, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.RemoveFriend).String(playerId), done);

    public void GetFriends(Action<BackendResult<IReadOnlyList<FriendInfo>>> done) =>
        Send(Begin(BackendOperation.GetFriends), (ref WireReader answer) => answer.List((ref WireReader item) => new FriendInfo(item.String(), item.Value() as string, item.Value() as string)), done);

    /// <summary>Leaves a message for another player, who gets it now or at the next login.</summary>
    public void SendPush(string playerId, string text, IReadOnlyDictionary<string, string> data, bool waits, Action<BackendResult<Done>> done) =>
        Send(Begin(BackendOperation.SendPush).String(playerId).String(text).Texts(data).Bool(waits), done);

    /// <inheritdoc cref="ServerTrust.Accept"/>
    public void AcceptServer(string fingerprint) => link.Accept(fingerprint);

    /// <summary>Lets requests under way end, for some seconds at most.</summary>
    public void Dispose() => link.Dispose();

    private static AccountInfo ReadAccount(ref WireReader answer) => new(answer.String(), answer.Value() as string, answer.Value() as string,
        answer.List((ref WireReader item) => new IdentityLink(item.String(), item.String(), item.String())));

    private static Dictionary<string, UserDataValue> ReadUserData(ref WireReader answer) => answer
        .List((ref WireReader item) => (Key: item.String(), Value: new UserDataValue(item.String(), item.Bool())))
        .ToDictionary(found => found.Key, found => found.Value);

    private static List<LeaderboardRow> ReadRows(ref WireReader answer) => answer
        .List((ref WireReader item) => new LeaderboardRow(item.Int(), item.Int(), item.String(), item.Value() as string, item.Value() as string));

    private WireWriter Begin(BackendOperation operation) => writer.Begin((byte)operation);

    private void Send(WireWriter request, Action<BackendResult<Done>> done) => Send(request, (ref WireReader _) => new Done(), done);

    private void Send<T>(WireWriter request, BackendLink.ReadAnswer<T> read, Action<BackendResult<T>> done)
        where T : class => link.Send(request, () => session, read, done);

    private void Login(WireWriter request, Action<BackendResult<LoginAnswer>> done) => Send(request, ReadLogin, result => EndLogin(result, done));

    private LoginAnswer ReadLogin(ref WireReader answer)
    {
        // Here and not in the callback, so that requests made meanwhile are this player's already.
        session = answer.String();
        return new LoginAnswer(answer.String(), answer.Value() as string, answer.Bool());
    }

    private void EndLogin(BackendResult<LoginAnswer> result, Action<BackendResult<LoginAnswer>> done, bool takesPushes = true)
    {
        LoginError = result.Error;
        if (result.IsSuccess)
        {
            PlayerId = result.Value.PlayerId;
            Presence = BackendPresence.Online;
            if (takesPushes)
                _ = ListenForPushes(session!);
        }

        done(result);
    }

    /// <summary>Keeps one request waiting at the server for as long as this login lasts.</summary>
    private async Task ListenForPushes(string mine)
    {
        listeningSession = mine;
        var last = 0L;
        var pause = Task.CompletedTask;
        for (var presence = BackendPresence.Online; presence != BackendPresence.LoggedOut && !link.Ending.IsCancellationRequested;)
        {
            var result = await (presence == BackendPresence.Silent ? Knock(mine) : ReceivePushes(mine, last)).ConfigureAwait(false);

            // After another login these may be for the player before. They wait at the server.
            if (listeningSession != mine)
                return;

            presence = PresenceAfter(result.Error);
            Tell(mine, presence);
            foreach (var (id, message) in result.Value ?? [])
            {
                last = id;
                link.Answer(() => PushReceived?.Invoke(message));
            }

            if (result.IsSuccess)
                continue;

            // After a break it knocks at once: within a second another server may be in the place of one that has ended, and refuse nobody.
            await pause.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            pause = Task.Delay(OnlineClock.InRealTime(PauseAfterFailure), link.Ending);
        }
    }

    private Task<BackendResult<List<(long Id, PushMessage Message)>>> ReceivePushes(string mine, long last) =>
        link.AskBeside(new WireWriter().Begin((byte)BackendOperation.ReceivePushes).Long(last).Written.ToArray(), mine, ReadPushes);

    /// <summary>Asks for something that the server answers at once, so it is known early that it is back.</summary>
    private Task<BackendResult<List<(long Id, PushMessage Message)>>> Knock(string mine) =>
        link.AskBeside<List<(long Id, PushMessage Message)>>([(byte)BackendOperation.GetTitleData], mine, static (ref WireReader _) => []);

    private void Tell(string mine, BackendPresence presence) => link.Answer(() =>
    {
        if (listeningSession == mine)
            Presence = presence;
    });

    private static BackendPresence PresenceAfter(BackendError? error) => error?.Code switch
    {
        BackendErrorCode.NotLoggedIn => BackendPresence.LoggedOut,
        BackendErrorCode.Unreachable or BackendErrorCode.OtherServer => BackendPresence.Silent,
        _ => BackendPresence.Online,
    };

    private static List<(long Id, PushMessage Message)> ReadPushes(ref WireReader answer) => answer.List((ref WireReader item) =>
        (item.Long(), new PushMessage(item.String(), item.String(), item.TextMap(), new DateTime(item.Long(), DateTimeKind.Utc))));
}
