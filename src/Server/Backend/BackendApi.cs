using System.Net;
using System.Text;
using System.Text.Json;
using Sixfold.Online.Backend;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Backend;

/// <summary>
/// Reads a request, asks the right store and writes the answer. The session alone decides in whose name a request is made.
/// </summary>
/// <param name="fingerprint">Of the certificate that clients know the server by.</param>
internal sealed class BackendApi(BackendStore store, Secrets secrets, string fingerprint, string titleFile)
{
    private const string SessionPurpose = "session";
    private const string ChallengePurpose = "challenge";
    private static readonly TimeSpan ChallengeLifetime = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan SessionLifetime = TimeSpan.FromDays(7);

    /// <summary>Longer than anyone plays without a break.</summary>
    private static readonly TimeSpan RealtimeLifetime = TimeSpan.FromDays(7);

    /// <summary>The longest text in a request, in characters, unless <see cref="LongestText"/> allows more.</summary>
    private const int MaxTextLength = 500;

    /// <summary>The most items that a list in a request may have.</summary>
    private const int MaxItems = 100;

    /// <summary>
    /// Limits new players from one address: a whole school can begin at once, but nobody can create players by the thousand.
    /// </summary>
    private readonly AddressMeter newcomers = new(perSecond: 0.01, burst: 500);
    private readonly StoreRoom room = new(store);

    private readonly Accounts accounts = new(store);
    private readonly Identities identities = new(store, secrets);
    private readonly UserData userData = new(store);
    private readonly Leaderboards leaderboards = new(store);
    private readonly Friends friends = new(store);
    private readonly Pushes pushes = new(store);

    /// <summary>Null when the session is missing, forged or has run out.</summary>
    public string? FindPlayer(string? session) => secrets.Open(SessionPurpose, session);

    /// <param name="client">Where the request comes from.</param>
    /// <param name="answer">Receives the answer's values; what it held before stays.</param>
    /// <param name="claim">Told how many bytes a long answer will have before any is read, and may refuse.</param>
    /// <exception cref="BackendException">The request can't be fulfilled.</exception>
    /// <exception cref="WireException">It is no request.</exception>
    public void Handle(string? session, IPAddress client, ReadOnlySpan<byte> request, WireWriter answer, Action<long> claim)
    {
        var reader = new WireReader(request) { MostItems = MaxItems };
        var operation = (BackendOperation)reader.Byte();
        reader.LongestText = Encoding.UTF8.GetMaxByteCount(LongestText(operation));
        var player = FindPlayer(session);
        store.Payer = size => room.Pay(client, player, size);
        try
        {
            Handle(player, client, operation, ref reader, answer, claim);
        }
        finally
        {
            store.Payer = null;
        }
    }

    public async Task ReceivePushes(string? session, ReadOnlyMemory<byte> request, Func<Task<Turns.Turn>> enter, WireWriter answer, CancellationToken cancellation)
    {
        var waiting = await pushes.Receive(Known(FindPlayer(session)), new WireReader(request.Span[1..]).Long(), enter, cancellation).ConfigureAwait(false);
        answer.Count(waiting.Count);
        foreach (var (id, message) in waiting)
            answer.Long(id).String(message.SenderId).String(message.Text).Texts(message.Data).Long(message.SentUtc.Ticks);
    }

    /// <summary>In characters.</summary>
    private static int LongestText(BackendOperation operation) => operation switch
    {
        BackendOperation.SetUserData or BackendOperation.ChangeUserData => UserData.MaxValueLength,
        BackendOperation.SendPush => Pushes.MaxLength,
        _ => MaxTextLength,
    };

    private void Handle(string? player, IPAddress client, BackendOperation operation, ref WireReader reader, WireWriter answer, Action<long> claim)
    {
        switch (operation)
        {
            case BackendOperation.LoginWithDeviceId:
                WriteLogin(answer, accounts.Login(Accounts.Device, reader.String()));
                break;
            case BackendOperation.LoginWithCustomId:
                WriteLogin(answer, accounts.Login(Accounts.Custom, reader.String()));
                break;
            case BackendOperation.GetChallenge:
                answer.String(secrets.Seal(ChallengePurpose, Accounts.RandomId(), ChallengeLifetime));
                break;
            case BackendOperation.LoginWithDevice:
                WriteLogin(answer, accounts.LoginWithKey(ReadDevice(ref reader, BackendClient.LoginPurpose), reader.Bool(), Welcome));
                break;
            case BackendOperation.LoginWithIdentity:
                WriteLogin(answer, identities.Login(reader.String(), reader.String(), reader.Bool(), Welcome));
                break;
            case BackendOperation.SignIn:
                var identity = identities.SignIn(reader.String(), reader.String(), reader.String(), client, player, Welcome);
                answer.String(identity.IdentityId).String(identity.Name).String(identity.Code);
                break;
            default:
                Handle(Known(player), operation, ref reader, answer, claim);
                break;
        }

        void Welcome()
        {
            if (!newcomers.Take(client))
                throw new BackendException(BackendErrorCode.TooManyRequests, "Too many new players come from this address. Try again later.");

            room.Welcome();
        }
    }

    private void Handle(string player, BackendOperation operation, ref WireReader reader, WireWriter answer, Action<long> claim)
    {
        switch (operation)
        {
            case BackendOperation.GetRealtimeToken:
                var expiry = DateTimeOffset.UtcNow.Add(RealtimeLifetime).ToUnixTimeSeconds();
                answer.String(player).String(RealtimeToken.Issue(secrets.Key, player, expiry).ToText());
                break;
            case BackendOperation.LinkDevice:
                accounts.LinkKey(player, ReadDevice(ref reader, BackendClient.LinkPurpose), reader.Bool(), reader.Texts());
                break;
            case BackendOperation.LinkIdentity:
                identities.Link(player, reader.String(), reader.String(), reader.Bool());
                break;
            case BackendOperation.UnlinkIdentity:
                identities.Unlink(player, reader.String());
                break;
            case BackendOperation.FindIdentityOwners:
                answer.List(identities.FindOwners(reader.String(), reader.Texts()), (item, owner) => item.String(owner.IdentityId).String(owner.PlayerId));
                break;
            case BackendOperation.GetAccountInfo:
                WriteAccount(answer, accounts.Find(reader.String(), player));
                break;
            case BackendOperation.GetAccountInfoByName:
                WriteAccount(answer, accounts.FindByName(reader.String(), player));
                break;
            case BackendOperation.UpdateDisplayName:
                accounts.SetName(player, reader.String());
                break;
            case BackendOperation.UpdateAvatarUrl:
                accounts.SetAvatar(player, reader.String());
                break;
            case BackendOperation.GetUserData:
                answer.List(userData.Read(reader.String(), player, reader.Texts(), claim), (item, found) => item.String(found.Key).String(found.Value.Value).Bool(found.Value.IsPublic));
                break;
            case BackendOperation.SetUserData:
                userData.Write(player, reader.String(), reader.String(), reader.Bool());
                break;
            case BackendOperation.ChangeUserData:
                userData.Change(player, reader.List((ref WireReader item) => new UserDataChange(item.String(), item.String(), item.Value() as string, item.Bool())));
                break;
            case BackendOperation.GetTitleData:
                answer.Texts(ReadTitleData());
                break;
            case BackendOperation.UpdateStatistic:
                leaderboards.Write(player, reader.String(), reader.Int());
                break;
            case BackendOperation.GetLeaderboard:
                answer.List(leaderboards.Read(player, reader.String(), reader.Int(), reader.Int(), reader.Bool()), WriteRow);
                break;
            case BackendOperation.GetLeaderboardAroundPlayer:
                answer.List(leaderboards.ReadAround(player, reader.String(), reader.Int(), reader.Bool()), WriteRow);
                break;
            case BackendOperation.AddFriend:
                friends.Add(player, reader.String());
                break;
            case BackendOperation.RemoveFriend:
                friends.Remove(player, reader.String());
                break;
            case BackendOperation.GetFriends:
                answer.List(friends.List(player), (item, friend) => item.String(friend.PlayerId).Value(friend.DisplayName).Value(friend.AvatarUrl));
                break;
            case BackendOperation.SendPush:
                pushes.Send(player, reader.String(), reader.String(), reader.TextMap(), reader.Bool());
                break;
            default:
                throw new WireException($"Unknown operation {operation}.");
        }
    }

    /// <summary>The public half of the key that has signed the request.</summary>
    private byte[] ReadDevice(ref WireReader reader, string purpose)
    {
        var publicHalf = reader.Block();
        var challenge = reader.String();
        var signature = reader.Block();
        return secrets.Open(ChallengePurpose, challenge) is not null && DeviceKey.IsSignedBy(publicHalf, signature, purpose, challenge, fingerprint)
            ? publicHalf
            : throw new BackendException(BackendErrorCode.WrongCredentials, "The device's signature is wrong.");
    }

    private static string Known(string? player) => player ?? throw new BackendException(BackendErrorCode.NotLoggedIn, "Log in first.");

    private void WriteLogin(WireWriter answer, LoginAnswer login) =>
        answer.String(secrets.Seal(SessionPurpose, login.PlayerId, SessionLifetime)).String(login.PlayerId).Value(login.DisplayName).Bool(login.IsNew);

    private static void WriteAccount(WireWriter answer, AccountInfo account) => answer.String(account.PlayerId).Value(account.DisplayName).Value(account.AvatarUrl)
        .List(account.Links, (item, link) => item.String(link.Provider).String(link.IdentityId).String(link.Name));

    private static void WriteRow(WireWriter answer, LeaderboardRow row) =>
        answer.Int(row.Position).Int(row.Value).String(row.PlayerId).Value(row.DisplayName).Value(row.AvatarUrl);

    /// <summary>
    /// Notices that the operator has for all players' games, from a file that may change while the server runs. If the file doesn't say
    /// otherwise, games older than the server are asked to update. Newer games see from the server's version that it is too old for them.
    /// </summary>
    private Dictionary<string, string> ReadTitleData()
    {
        try
        {
            var data = File.Exists(titleFile) ? JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(titleFile)) ?? [] : [];
            var version = typeof(BackendApi).Assembly.GetName().Version!.ToString(3);
            data["ServerVersion"] = version;
            data.TryAdd("AppVersions", version);
            return data;
        }
        catch (Exception exception) when (exception is JsonException or IOException)
        {
            throw new BackendException(BackendErrorCode.ServerError, "The title's data can't be read.");
        }
    }
}
