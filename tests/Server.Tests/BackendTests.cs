using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Microsoft.Data.Sqlite;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Wire;
using static Sixfold.Server.Tests.TestServer;

namespace Sixfold.Server.Tests;

public sealed class BackendTests(TestServer server) : IClassFixture<TestServer>
{
    [Fact]
    public void A_login_finds_its_account_and_only_makes_one_when_asked()
    {
        var (first, second) = (Device("login-1"), Device("login-2"));
        using var client = server.Connect();
        Assert.Equal(BackendErrorCode.NotLoggedIn, Try<AccountInfo>(client, done => client.GetAccountInfo("A", done)).Error!.Code);
        Assert.Equal(1001, (int)Try<LoginAnswer>(client, done => client.LoginWithDevice(first, false, done)).Error!.Code);
        var made = Ask<LoginAnswer>(client, done => client.LoginWithDevice(first, true, done));
        Assert.Equal((true, null), (made.IsNew, made.DisplayName));
        Ask<Done>(client, done => client.UpdateDisplayName("Ann", done));

        // Another device joins the account, and takes it along when asked to.
        Ask<Done>(client, done => client.LinkDevice(second, false, [], done));
        using var other = server.Connect();
        Assert.Equal(made with { IsNew = false, DisplayName = "Ann" }, Ask<LoginAnswer>(other, done => other.LoginWithDevice(second, true, done)));
        Ask<LoginAnswer>(other, done => other.LoginWithDevice(Device("login-3"), true, done));
        Assert.NotEqual(made.PlayerId, other.PlayerId);
        Assert.Equal(1012, (int)Try<Done>(other, done => other.LinkDevice(second, false, [], done)).Error!.Code);
        Ask<Done>(other, done => other.LinkDevice(second, true, [], done));
        Assert.Equal(other.PlayerId, Ask<LoginAnswer>(client, done => client.LoginWithDevice(second, false, done)).PlayerId);
    }

    [Fact]
    public async Task A_device_is_the_same_player_everywhere_and_no_server_can_log_in_for_him()
    {
        var device = Device("everywhere");
        var rogue = new TestServer();
        await rogue.InitializeAsync();
        using (var client = server.Connect())
        using (var there = rogue.Connect())
            Assert.Equal(Ask<LoginAnswer>(client, done => client.LoginWithDevice(device, true, done)).PlayerId, Ask<LoginAnswer>(there, done => there.LoginWithDevice(device, true, done)).PlayerId);

        // What the player signs for one server, with another's challenge, opens nothing at that other.
        using var thief = new BackendLink(server.Server.BackendAddress, null);
        BackendResult<string>? challenge = null;
        thief.Send(new WireWriter().Begin((byte)BackendOperation.GetChallenge), () => null, (ref WireReader answer) => answer.String(), result => challenge = result);
        Wait.Until(() => challenge is not null, () => thief.Poll(new CallbackGuard()));
        foreach (var (fingerprint, isGenuine) in new[] { (rogue.Server.Address.Fingerprint, false), (server.Server.Address.Fingerprint, true) })
        {
            var signature = device.Sign(BackendClient.LoginPurpose, challenge!.Value.Value!, fingerprint);
            BackendResult<string>? login = null;
            thief.Send(
                new WireWriter().Begin((byte)BackendOperation.LoginWithDevice).Block(device.PublicHalf).String(challenge.Value.Value!).Block(signature).Bool(false),
                () => null, (ref WireReader answer) => answer.String(), result => login = result);
            Wait.Until(() => login is not null, () => thief.Poll(new CallbackGuard()));
            Assert.Equal(isGenuine ? null : BackendErrorCode.WrongCredentials, login!.Value.Error?.Code);
        }

        await rogue.DisposeAsync();
    }

    [Fact]
    public void An_identity_links_one_account_and_opens_it_with_its_password_only()
    {
        using var ann = LogIn("identity-a");
        using var bob = LogIn("identity-b");
        var identity = Ask<IdentityAnswer>(ann, done => ann.SignIn("google", "ann@example.org", "secret", done));
        Ask<Done>(ann, done => ann.LinkIdentity("google", identity.Code, false, done));
        Assert.Equal(new IdentityLink("google", identity.IdentityId, "ann@example.org"), Info(ann, ann).FindLink("google"));
        Assert.Empty(Info(bob, ann).Links);

        Assert.Equal(BackendErrorCode.WrongCredentials, Try<IdentityAnswer>(bob, done => bob.SignIn("google", "Ann@example.org", "guess", done)).Error!.Code);
        Assert.Equal(BackendErrorCode.WrongCredentials, Try<LoginAnswer>(bob, done => bob.LoginWithIdentity("google", identity.IdentityId, false, done)).Error!.Code);
        Assert.Equal(BackendErrorCode.WrongCredentials, Try<LoginAnswer>(bob, done => bob.LoginWithIdentity("facebook", identity.Code, false, done)).Error!.Code);
        var again = Ask<IdentityAnswer>(bob, done => bob.SignIn("google", "Ann@example.org", "secret", done));
        Assert.Equal(BackendErrorCode.LinkedToOtherAccount, Try<Done>(bob, done => bob.LinkIdentity("google", again.Code, false, done)).Error!.Code);
        Assert.Equal([new IdentityOwner(identity.IdentityId, ann.PlayerId!)],
            Ask<IReadOnlyList<IdentityOwner>>(bob, done => bob.FindIdentityOwners("google", [again.IdentityId, "none"], done)));
        Assert.Equal(ann.PlayerId, Ask<LoginAnswer>(bob, done => bob.LoginWithIdentity("google", again.Code, false, done)).PlayerId);

        Ask<Done>(ann, done => ann.UnlinkIdentity("google", done));
        Assert.Equal(BackendErrorCode.AccountNotFound, Try<LoginAnswer>(bob, done => bob.LoginWithIdentity("google", again.Code, false, done)).Error!.Code);
    }

    [Fact]
    public async Task Others_read_public_data_only_and_a_restart_loses_nothing()
    {
        using var ann = LogIn("data-a");
        using var bob = LogIn("data-b");
        var profile = new string('x', 900_000);
        Ask<Done>(ann, done => ann.SetUserData("PlayerProfileZR", profile, false, done));
        Ask<Done>(ann, done => ann.SetUserData("PublicDataZR", "{'; DROP TABLE userData; --}", true, done));
        await server.Restart();

        IReadOnlyList<string> keys = ["PlayerProfileZR", "PublicDataZR", "UpdateProfile"];
        var own = Ask<IReadOnlyDictionary<string, UserDataValue>>(ann, done => ann.GetUserData(ann.PlayerId!, keys, done));
        Assert.Equal([new("PlayerProfileZR", new UserDataValue(profile, false)), new("PublicDataZR", new UserDataValue("{'; DROP TABLE userData; --}", true))], own);
        var seen = Ask<IReadOnlyDictionary<string, UserDataValue>>(bob, done => bob.GetUserData(ann.PlayerId!, keys, done));
        Assert.Equal(["PublicDataZR"], seen.Keys);

        // Everybody else would wait for the answer.
        string[] greedy = [.. Enumerable.Repeat("PlayerProfileZR", 5000)];
        Assert.Equal(BackendErrorCode.InvalidRequest, Try<IReadOnlyDictionary<string, UserDataValue>>(ann, done => ann.GetUserData(ann.PlayerId!, greedy, done)).Error!.Code);
    }

    [Fact]
    public void Names_are_unique_whatever_their_case()
    {
        using var ann = LogIn("name-a");
        using var bob = LogIn("name-b");
        Ask<Done>(ann, done => ann.UpdateDisplayName("Zoë_1", done));
        Ask<Done>(ann, done => ann.UpdateAvatarUrl("7", done));
        Assert.Equal(BackendErrorCode.NameNotAvailable, Try<Done>(bob, done => bob.UpdateDisplayName("ZOË_1", done)).Error!.Code);
        foreach (var name in new[] { "Zo\u200dë_1", "Zoe\u0308_1", " Zoë\uff3f1", "Zoë_1\ufe0f", "Z\u043eë_1", "Z\u039f\u0451_1" })
            Assert.Equal(BackendErrorCode.NameNotAvailable, Try<Done>(bob, done => bob.UpdateDisplayName(name, done)).Error!.Code);
        foreach (var name in new[] { " \n", "\u200d", "a\u202eb", "a\u200bb", "\u2028", "a\ue000", "a\u3164", "a\u034fb", "\ufe0f", "a\u0301\u0302\u0303\u0304" })
            Assert.Equal(BackendErrorCode.InvalidRequest, Try<Done>(bob, done => bob.UpdateDisplayName(name, done)).Error!.Code);

        var found = Ask<AccountInfo>(bob, done => bob.GetAccountInfoByName("zoë_1", done));
        Assert.Equal((ann.PlayerId, "Zoë_1", "7"), (found.PlayerId, found.DisplayName, found.AvatarUrl));
        Ask<Done>(ann, done => ann.UpdateDisplayName("Zoë", done));
        Ask<Done>(bob, done => bob.UpdateDisplayName("ZOË_1", done));
        Ask<Done>(ann, done => ann.UpdateDisplayName(" Ann  \u00a0 Lee", done));
        Assert.Equal("Ann Lee", Info(bob, ann).DisplayName);
        Assert.Equal(BackendErrorCode.NameNotAvailable, Try<Done>(bob, done => bob.UpdateDisplayName("ann lee", done)).Error!.Code);
        // A capital that looks Latin makes no Latin name of a Russian one.
        Ask<Done>(ann, done => ann.UpdateDisplayName("Вера", done));
        Ask<Done>(bob, done => bob.UpdateDisplayName("Bepa", done));
        Assert.Equal(ann.PlayerId, Ask<AccountInfo>(bob, done => bob.GetAccountInfoByName("ВЕРА", done)).PlayerId);
        // Turkish has an "i" with a dot and one without, as capitals too.
        Ask<Done>(ann, done => ann.UpdateDisplayName("Işıl İrem", done));
        Assert.Equal(ann.PlayerId, Ask<AccountInfo>(bob, done => bob.GetAccountInfoByName("ışıl irem", done)).PlayerId);
    }

    [Fact]
    public void Leaderboards_rank_everybody_friends_and_the_places_around_a_player()
    {
        var players = Enumerable.Range(0, 7).Select(number => LogIn($"rank-{number}")).ToArray();
        int[] values = [10, 50, 30, 30, 20, 40];
        for (var i = 0; i < values.Length; i++)
        {
            Ask<Done>(players[i], done => players[i].UpdateStatistic("Leaderboard", 1, done));
            Ask<Done>(players[i], done => players[i].UpdateStatistic("Leaderboard", values[i], done));
        }

        Ask<Done>(players[0], done => players[0].AddFriend(players[1].PlayerId!, done));
        Ask<Done>(players[0], done => players[0].AddFriend(players[4].PlayerId!, done));
        Assert.Equal(BackendErrorCode.AccountNotFound, Try<Done>(players[0], done => players[0].AddFriend("nobody", done)).Error!.Code);

        Assert.Equal("0:1 1:5 2:2 3:3 4:4 5:0", Show(done => players[0].GetLeaderboard("Leaderboard", 0, 50, false, done)));
        Assert.Equal("1:5 2:2", Show(done => players[0].GetLeaderboard("Leaderboard", 1, 2, false, done)));
        Assert.Equal("0:1 1:4 2:0", Show(done => players[0].GetLeaderboard("Leaderboard", 0, 50, true, done)));
        Assert.Equal("5:0", Show(done => players[0].GetLeaderboardAroundPlayer("Leaderboard", 1, false, done)));
        Assert.Equal("2:0", Show(done => players[0].GetLeaderboardAroundPlayer("Leaderboard", 1, true, done)));
        Assert.Equal("3:3 4:4 5:0", Show(done => players[0].GetLeaderboardAroundPlayer("Leaderboard", 3, false, done)));
        Assert.Equal("5:0 6:6", Show(done => players[6].GetLeaderboardAroundPlayer("Leaderboard", 2, false, done), players[6]));
        Ask<Done>(players[0], done => players[0].RemoveFriend(players[1].PlayerId!, done));
        Assert.Equal([players[4].PlayerId], Ask<IReadOnlyList<FriendInfo>>(players[0], players[0].GetFriends).Select(friend => friend.PlayerId));

        foreach (var player in players)
            player.Dispose();

        string Show(Action<Action<BackendResult<IReadOnlyList<LeaderboardRow>>>> request, BackendClient? asker = null) => string.Join(' ',
            Ask(asker ?? players[0], request).Select(row => $"{row.Position}:{Array.FindIndex(players, player => player.PlayerId == row.PlayerId)}"));
    }

    [Fact]
    public void A_push_waits_for_its_receiver_and_then_comes_at_once_and_once()
    {
        using var sender = LogIn("push-a");
        var receiver = LogIn("push-b");
        var id = receiver.PlayerId!;
        receiver.Dispose();
        Push("waited");
        Push("of no use later", waits: false);

        List<PushMessage> received = [];
        receiver = server.Connect();
        receiver.PushReceived += received.Add;
        Ask<LoginAnswer>(receiver, done => receiver.LoginWithDevice(Device("push-b"), false, done));
        Wait.Until(() => received.Count == 1, receiver.Poll);
        Push("live");
        Wait.Until(() => received.Count == 2, receiver.Poll, seconds: 2);
        Wait.For(0.2, receiver.Poll);
        Assert.Equal([(sender.PlayerId!, "waited", "true"), (sender.PlayerId!, "live", "true")], received.Select(push => (push.SenderId, push.Text, push.Data["dataEncoding"])));
        receiver.Dispose();

        void Push(string text, bool waits = true) => Ask<Done>(sender, done => sender.SendPush(id, text, new Dictionary<string, string> { ["dataEncoding"] = "true" }, waits, done));
    }

    [Fact]
    public void Pushes_wait_until_the_device_that_moves_to_their_account_has_arrived()
    {
        using var sender = LogIn("moving-a");
        using var owner = LogIn("moving-b");
        var identity = Ask<IdentityAnswer>(owner, done => owner.SignIn("google", "moving@example.org", "secret", done));
        Ask<Done>(owner, done => owner.LinkIdentity("google", identity.Code, false, done));
        owner.Dispose();
        Ask<Done>(sender, done => sender.SendPush(owner.PlayerId!, "waited", new Dictionary<string, string>(), waits: true, done));

        using var device = LogIn("moving-c");
        List<PushMessage> received = [];
        device.PushReceived += received.Add;
        Ask<LoginAnswer>(device, done => device.LoginWithIdentity("google", identity.Code, create: false, done));
        Ask<Done>(device, done => device.LinkDevice(Device("moving-c"), force: true, [], done));
        Wait.For(0.5, device.Poll);
        Assert.Empty(received);
        Ask<LoginAnswer>(device, done => device.LoginWithDevice(Device("moving-c"), create: false, done));
        Wait.Until(() => received.Count == 1, device.Poll);
    }

    [Fact]
    public async Task It_is_known_within_seconds_whether_the_server_is_there_and_knows_the_player()
    {
        using var client = LogIn("presence");
        var end = DateTime.UtcNow;
        // A game follows another one on its machine about as soon.
        var restart = server.Restart(Task.Delay(1500));
        Wait.Until(() => client is { Presence: BackendPresence.Silent, IsServerGone: true }, client.Poll, seconds: 5);
        Assert.True(client.ServerStart > end);
        await restart;
        Wait.Until(() => client is { Presence: BackendPresence.Online, IsServerGone: false }, client.Poll, seconds: 5);
        await server.Replace(Task.CompletedTask);
        Wait.Until(() => client.Presence == BackendPresence.LoggedOut, client.Poll, seconds: 5);
    }

    [Fact]
    public async Task No_secret_is_stored_or_logged_in_the_clear()
    {
        const string Secret = "0123456789-my-secret";
        using var client = LogIn("secret");
        Try<LoginAnswer>(client, done => client.LoginWithDeviceId(Secret, done));
        Ask<IdentityAnswer>(client, done => client.SignIn("google", "who", Secret, done));
        await server.Restart();
        foreach (var file in Directory.GetFiles(server.Folder).Where(file => !file.EndsWith("-shm", StringComparison.Ordinal) && !file.EndsWith("in-use", StringComparison.Ordinal)))
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            using var reader = new StreamReader(stream, System.Text.Encoding.Latin1);
            Assert.DoesNotContain(Secret, reader.ReadToEnd());
        }

        Assert.DoesNotContain(Secret, server.LogText);
    }

    [Fact]
    public void A_server_with_another_certificate_is_refused_before_any_secret_is_sent()
    {
        using var fooled = new BackendClient(server.Server.BackendAddress with { Fingerprint = new string('A', 64) });
        Assert.Equal(BackendErrorCode.OtherServer, Try<LoginAnswer>(fooled, done => fooled.LoginWithDeviceId("x", done)).Error!.Code);
    }

    [Fact]
    public async Task A_certificate_without_its_key_is_named_instead_of_used()
    {
        var file = Path.Combine(server.Folder, "public.pfx");
        using var own = X509CertificateLoader.LoadPkcs12FromFile(Path.Combine(server.Folder, "certificate.pfx"), null);
        using var half = X509CertificateLoader.LoadCertificate(own.RawData);
        await File.WriteAllBytesAsync(file, half.Export(X509ContentType.Pkcs12));
        var options = new GameServerOptions { DataFolder = Path.Combine(server.Folder, "half"), Port = 0, CertificateFile = file };
        Assert.Contains(file, (await Assert.ThrowsAsync<CryptographicException>(() => GameServer.Start(options))).Message);
    }

    [Fact]
    public void A_full_disk_refuses_the_write_and_keeps_what_was_there()
    {
        using var client = LogIn("full");
        Ask<Done>(client, done => client.SetUserData("key", "old", false, done));
        server.Server.LimitStore(isFull: true);
        Assert.Equal(BackendErrorCode.StorageFull, Try<Done>(client, done => client.SetUserData("key", new string('n', 500_000), false, done)).Error!.Code);
        Assert.Equal("old", Read());
        server.Server.LimitStore(isFull: false);
        Ask<Done>(client, done => client.SetUserData("key", "new", false, done));
        Assert.Equal("new", Read());

        string Read() => Ask<IReadOnlyDictionary<string, UserDataValue>>(client, done => client.GetUserData(client.PlayerId!, ["key"], done))["key"].Value;
    }

    [Fact]
    public void Of_two_devices_that_write_at_once_none_overwrites_what_it_has_not_seen()
    {
        using var desktop = LogIn("both");
        using var laptop = LogIn("both");
        Assert.Null(Change(desktop, new("profile", "one", Former: ""), new("gift", "10")));
        Assert.Equal(BackendErrorCode.HasChanged, Change(laptop, new("gift", "", UserDataChange.NameOf("10")), new("profile", "two", Former: "")));
        Assert.Equal("one 10", Read());
        Assert.Null(Change(laptop, new("gift", "", UserDataChange.NameOf("10")), new("profile", "two", UserDataChange.NameOf("one"))));
        Assert.Equal("two ", Read());

        static BackendErrorCode? Change(BackendClient client, params UserDataChange[] changes) => Try<Done>(client, done => client.ChangeUserData(changes, done)).Error?.Code;

        string Read()
        {
            var data = Ask<IReadOnlyDictionary<string, UserDataValue>>(desktop, done => desktop.GetUserData(desktop.PlayerId!, ["profile", "gift"], done));
            return $"{data["profile"].Value} {data["gift"].Value}";
        }
    }

    /// <summary>Only the system tells, where it knows the option.</summary>
    [Fact]
    public void Profiles_travel_in_packets_that_every_line_lets_through()
    {
        if (!OperatingSystem.IsLinux())
            return;

        const int LongestSegment = 2;
        using var client = new TcpClient(server.Server.BackendAddress.Host, server.Server.BackendAddress.Port);
        var size = new byte[sizeof(int)];
        client.Client.GetRawSocketOption((int)SocketOptionLevel.Tcp, LongestSegment, size);
        Assert.InRange(BitConverter.ToInt32(size), 1000, 1200);
    }

    [Fact]
    public async Task Strangers_get_no_room_for_long_requests()
    {
        // The server hangs up on who goes on sending, so the request waits for the answer to its first lines.
        using var http = new HttpClient(new SocketsHttpHandler
        {
            SslOptions = { RemoteCertificateValidationCallback = (_, _, _, _) => true },
            Expect100ContinueTimeout = TimeSpan.FromSeconds(60),
        });
        http.DefaultRequestHeaders.ExpectContinue = true;
        var address = new UriBuilder(Uri.UriSchemeHttps, server.Server.BackendAddress.Host, server.Server.BackendAddress.Port).Uri;
        using var answer = await http.PostAsync(address, new ByteArrayContent(new byte[100_000]));
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, answer.StatusCode);
    }

    [Fact]
    public async Task A_folder_has_one_server_and_data_of_a_newer_one_is_left_alone()
    {
        await Assert.ThrowsAsync<IOException>(() => GameServer.Start(new GameServerOptions { DataFolder = server.Folder, Port = 0 }));

        var folder = Path.Combine(server.Folder, "newer");
        await (await GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0 })).DisposeAsync();
        using (var store = new SqliteConnection($"Data Source={Path.Combine(folder, "backend.db")};Pooling=False"))
        {
            store.Open();
            using var command = store.CreateCommand();
            command.CommandText = "PRAGMA user_version = 99";
            command.ExecuteNonQuery();
        }

        await Assert.ThrowsAsync<NewerDataException>(() => GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0 }));
    }

    [Fact]
    public async Task A_damaged_store_is_found_at_the_start()
    {
        var options = new GameServerOptions { DataFolder = Path.Combine(server.Folder, "damaged"), Port = 0 };
        await (await GameServer.Start(options)).DisposeAsync();
        using (var file = File.OpenWrite(Path.Combine(options.DataFolder, "backend.db")))
        {
            file.Position = 2 * 4096;
            file.Write([.. Enumerable.Repeat((byte)0xFF, 4096)]);
        }

        await Assert.ThrowsAsync<SqliteException>(() => GameServer.Start(options));
    }

    private static AccountInfo Info(BackendClient viewer, BackendClient viewed) => Ask<AccountInfo>(viewer, done => viewer.GetAccountInfo(viewed.PlayerId!, done));

    private BackendClient LogIn(string device)
    {
        var client = server.Connect();
        Ask<LoginAnswer>(client, done => client.LoginWithDevice(Device(device), true, done));
        return client;
    }
}
