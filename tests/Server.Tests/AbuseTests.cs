using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Numerics;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Chat;
using Sixfold.Online.Links;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;
using Sixfold.Server.Backend;
using static Sixfold.Server.Tests.TestServer;

namespace Sixfold.Server.Tests;

/// <summary>What one player could do to the server and to the others.</summary>
public sealed class AbuseTests(TestServer server) : IClassFixture<TestServer>
{
    [Fact]
    public async Task Unfinished_uploads_of_one_player_have_a_limit()
    {
        using var client = server.Connect();
        Ask<LoginAnswer>(client, done => client.LoginWithDevice(Device("uploads"), true, done));
        using var http = new HttpClient(new SocketsHttpHandler { SslOptions = { RemoteCertificateValidationCallback = (_, _, _, _) => true } });
        var address = new UriBuilder(Uri.UriSchemeHttps, server.Server.BackendAddress.Host, server.Server.BackendAddress.Port).Uri;
        using var end = new CancellationTokenSource();
        var refused = 0;
        var uploads = Enumerable.Range(0, 12).Select(async _ =>
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new Unfinished(end.Token) };
            request.Headers.Authorization = new AuthenticationHeaderValue(client.Session!);
            request.Headers.ExpectContinue = true;
            try
            {
                using var answer = await http.SendAsync(request, end.Token);
                if (answer.StatusCode == HttpStatusCode.TooManyRequests)
                    Interlocked.Increment(ref refused);
            }
            catch (Exception error) when (error is HttpRequestException or OperationCanceledException or IOException)
            {
            }
        }).ToArray();

        Wait.Until(() => Volatile.Read(ref refused) >= 4, client.Poll);
        await end.CancelAsync();
        await Task.WhenAll(uploads);
        Wait.Until(() => Try<AccountInfo>(client, done => client.GetAccountInfo(client.PlayerId!, done)).IsSuccess, client.Poll);
    }

    [Fact]
    public void Many_players_with_long_requests_leave_room_for_short_ones()
    {
        var memory = new RequestMemory();
        var shares = Enumerable.Range(0, 100).Select(number => memory.Enter($"{number}", $"home {number / 10}", 8)!).ToArray();
        Assert.False(shares[0].TryTake(9_000_000));
        Assert.InRange(shares.Take(10).Count(share => share.TryTake(5_000_000)), 5, 7);
        Assert.InRange(shares.Skip(10).Count(share => share.TryTake(5_000_000)), 30, 50);
        using (var share = memory.Enter("honest", "home 0", 8)!)
            Assert.True(share.TryTake(30_000));

        Assert.False(shares[^1].TryTake(5_000_000));
        shares[0].Dispose();
        Assert.True(shares[^1].TryTake(5_000_000));
    }

    [Fact]
    public void One_player_keeps_a_few_megabytes_at_most()
    {
        using var client = LogIn("hoard");
        var value = new string('x', 900_000);
        var kept = Enumerable.Range(0, 20).Count(number => Try<Done>(client, done => client.SetUserData($"key {number}", value, false, done)).IsSuccess);
        Assert.InRange(kept, 1, 10);
        Assert.True(Try<Done>(client, done => client.SetUserData("key 0", "short", false, done)).IsSuccess);
    }

    /// <summary>Where all players seem to have one address, each connection counts for itself, but not for what stays.</summary>
    [Fact]
    public async Task Many_connections_of_one_address_do_not_fill_the_disk()
    {
        var folder = Directory.CreateTempSubdirectory("sixfold-shared-").FullName;
        var stored = 0;
        await using (var shared = await GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0, BackendPort = 0, IsAddressShared = true }))
        {
            shared.LimitStore(isFull: false);
            var value = new string('x', 980_000);
            for (var isFull = false; !isFull && stored < 100;)
            {
                using var client = new BackendClient(shared.BackendAddress);
                Ask<LoginAnswer>(client, done => client.LoginWithDevice(Device($"shared {stored}"), create: true, done));
                for (var key = 0; key < 4 && !isFull; key++)
                {
                    isFull = !Try<Done>(client, done => client.SetUserData($"{key}", value, false, done)).IsSuccess;
                    stored += isFull ? 0 : 1;
                }
            }
        }

        Directory.Delete(folder, recursive: true);
        Assert.InRange(stored, 50, 99);
    }

    [Fact]
    public void Beginnings_of_messages_do_not_pile_up()
    {
        var parts = new MessageParts();
        var message = new byte[100_000];
        new Random(1).NextBytes(message);
        Assert.Equal(message, Join(message));
        Assert.Equal([1, 2], Join([1, 2]));

        ReadOnlySpan<byte> crumb = [1];
        Assert.False(parts.TryJoin(goesOn: true, ref crumb));
        var taken = 0;
        for (ReadOnlySpan<byte> part = message.AsSpan(0, 960); parts.TryJoin(goesOn: true, ref part); part = message.AsSpan(0, 960))
            taken += 960;
        Assert.InRange(taken, 200_000, 300_000);

        byte[] Join(ReadOnlySpan<byte> rest)
        {
            while (true)
            {
                var part = MessageParts.Take(ref rest, Delivery.Ordered);
                Assert.True(parts.TryJoin(!rest.IsEmpty, ref part));
                if (rest.IsEmpty)
                    return part.ToArray();
                Assert.True(part.IsEmpty);
            }
        }
    }

    [Fact]
    public void Who_sends_many_invitations_pushes_out_his_own_only()
    {
        using var friend = LogIn("invite-a");
        using var pest = LogIn("invite-b");
        string id;
        using (var receiver = LogIn("invite-c"))
            id = receiver.PlayerId!;
        Push(friend, "come");
        for (var i = 0; i < 120; i++)
            Push(pest, $"buy {i}");

        List<string> received = [];
        using var back = server.Connect();
        back.PushReceived += push => received.Add(push.Text);
        Ask<LoginAnswer>(back, done => back.LoginWithDevice(Device("invite-c"), false, done));
        Wait.Until(() => received.Contains("buy 119"), back.Poll);
        Assert.Contains("come", received);

        void Push(BackendClient sender, string title) => Ask<Done>(sender, done => sender.SendPush(id, title, new Dictionary<string, string>(), waits: true, done));
    }

    [Fact]
    public void Many_strangers_together_push_out_no_friends_invitation()
    {
        using var friend = LogIn("meet-a");
        string id;
        using (var receiver = LogIn("meet-b"))
        {
            id = receiver.PlayerId!;
            Ask<Done>(receiver, done => receiver.AddFriend(friend.PlayerId!, done));
        }
        Push(friend, "come");
        for (var i = 0; i < 11; i++)
        {
            using var stranger = LogIn($"meet {i}");
            for (var j = 0; j < 10; j++)
                Push(stranger, $"buy {i} {j}");
        }

        List<string> received = [];
        using var back = server.Connect();
        back.PushReceived += push => received.Add(push.Text);
        Ask<LoginAnswer>(back, done => back.LoginWithDevice(Device("meet-b"), false, done));
        Wait.Until(() => received.Contains("buy 10 9"), back.Poll);
        Assert.Equal("come", received[0]);
        Assert.Equal(100, received.Count);

        void Push(BackendClient sender, string text) => Ask<Done>(sender, done => sender.SendPush(id, text, new Dictionary<string, string>(), waits: true, done));
    }

    [Fact]
    public void One_stranger_calls_on_nobody_without_a_pause()
    {
        using var receiver = LogIn("calls-a");
        using var stranger = LogIn("calls-b");
        List<string> received = [];
        receiver.PushReceived += push => received.Add(push.Text);
        var sent = 0;
        for (var start = Stopwatch.GetTimestamp(); sent < 60 || Stopwatch.GetElapsedTime(start).TotalSeconds < 2; sent++)
        {
            Ask<Done>(stranger, done => stranger.SendPush(receiver.PlayerId!, $"{sent}", new Dictionary<string, string>(), waits: true, done));
            receiver.Poll();
        }

        Wait.Until(() => received.Contains($"{sent - 1}"), receiver.Poll);
        Assert.InRange(received.Count, 10, sent - 20);
    }

    [Fact]
    public void Who_searches_without_a_pause_finds_nothing_for_a_moment()
    {
        using var host = new RoomPlayer(server, "seek-a").Connect().Create("seek", ("C1", 77));
        var link = new UdpLink([server.Server.Address], server.LogIn("seek-b"), OnlineService.Rooms, "1");
        Wait.Until(() => link.State == LinkState.Open, () => link.Poll(_ => { }));
        List<RoomNotice> heard = [];
        for (var i = 0; i < 100; i++)
            Search("C1 = 78");
        Search("C1 = 77");
        Wait.Until(() => heard.Count == 101, Poll);
        Assert.DoesNotContain(RoomNotice.Joined, heard);

        Wait.For(0.5, Poll);
        Search("C1 = 77");
        Wait.Until(() => heard.Contains(RoomNotice.Joined), Poll);
        _ = link.Close();

        void Search(string filter) => link.Send(new WireWriter().Begin((byte)RoomRequest.JoinRandom).Count(0).String(RoomClient.DefaultLobby).Count(0).String(filter).Written);

        void Poll() => link.Poll(message => heard.Add((RoomNotice)message[0]));
    }

    [Theory]
    [InlineData(true, "Characters/Match/Bot", 15, 40)]
    [InlineData(false, "Characters/Match/Bot", 0, 0)]
    [InlineData(false, "Characters/Match/Player", 1, 1)]
    [InlineData(false, "Items/Thrown/Grenade", 4, 12)]
    public void One_member_fills_nobodys_room_with_objects(bool isMaster, string template, int least, int most)
    {
        var room = $"crowd {isMaster} {template}";
        using var first = new RoomPlayer(server, $"crowd-a {room}").Connect().Create(room);
        using var second = new RoomPlayer(server, $"crowd-b {room}").Connect().Join(room);
        var (pest, honest) = isMaster ? (first, second) : (second, first);
        for (var i = 0; i < 1000; i++)
            pest.Client.Create(template, Vector3.Zero, Quaternion.Identity);

        Wait.Until(() => pest.Items.Count < 50, Poll);
        honest.Client.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity);
        pest.Client.RaiseEvent(1);
        Wait.Until(() => honest.Heard.Any(text => text.StartsWith("event 1")), Poll);
        Assert.InRange(honest.Items.Count - 1, least, most);

        void Poll()
        {
            honest.Client.Poll();
            pest.Client.Poll();
        }
    }

    [Fact]
    public void Nobody_gets_a_new_body_again_and_again()
    {
        using var honest = new RoomPlayer(server, "bodies-a").Connect().Create("bodies");
        using var pest = new RoomPlayer(server, "bodies-b").Connect().Join("bodies");
        var start = Stopwatch.GetTimestamp();
        var made = 0;
        Wait.For(5, () =>
        {
            for (; made < 4 * Stopwatch.GetElapsedTime(start).TotalSeconds; made++)
                pest.Client.Destroy(pest.Client.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!);

            honest.Client.Poll();
            pest.Client.Poll();
        });
        Assert.InRange(honest.Heard.Count(text => text.StartsWith("object")), 2, 4);
    }

    [Fact]
    public void Calls_for_things_that_never_come_take_little_memory_and_nobody_elses_place()
    {
        using var honest = new RoomPlayer(server, "never-a").Connect().Create("never");
        using var pest = new RoomPlayer(server, "never-b").Connect().Join("never");
        using var friend = new RoomPlayer(server, "never-c").Connect().Join("never");
        const int id = 7;
        var (lie, word) = (pest.Client.AddSceneView(id, new RoomPlayer.Item(pest)), friend.Client.AddSceneView(id, new RoomPlayer.Item(friend)));
        for (var time = 0; time < 100; time++)
            pest.Client.Call(lie, "Lie", CallTarget.Others, new string('x', 1000));
        pest.Client.RaiseEvent(1);
        Wait.Until(() => honest.Heard.Any(text => text.StartsWith("event 1")), Poll);
        friend.Client.Call(word, "Word", CallTarget.Others);
        friend.Client.RaiseEvent(2);
        Wait.Until(() => honest.Heard.Any(text => text.StartsWith("event 2")), Poll);

        honest.Client.AddSceneView(id, new RoomPlayer.Item(honest));
        Wait.Until(() => honest.Heard.Any(text => text.StartsWith("call Word")), Poll);
        Assert.InRange(honest.Heard.Count(text => text.StartsWith("call Lie")), 5, 20);

        void Poll()
        {
            honest.Client.Poll();
            pest.Client.Poll();
            friend.Client.Poll();
        }
    }

    /// <summary>350 bytes, 1,080 times a second: as much as a changed client can send. Its victims have slow connections.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_floods_his_room_throws_nobody_else_out(bool isMaster)
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Delay = 120 };
        var room = $"flood {isMaster}";
        using var first = new RoomPlayer(server, $"pour-a {isMaster}").Connect(by: isMaster ? null : network.Address).Create(room);
        using var second = new RoomPlayer(server, $"pour-b {isMaster}").Connect(by: isMaster ? network.Address : null).Join(room);
        using var third = new RoomPlayer(server, $"pour-c {isMaster}").Connect(by: network.Address).Join(room);
        var (pest, victim) = isMaster ? (first, second) : (second, first);
        var dirt = new string('x', 335);
        var start = Stopwatch.GetTimestamp();
        var (sent, said, heard, slowest) = (0, new List<long>(), 0, 0.0);
        Wait.For(10, () =>
        {
            var now = Stopwatch.GetElapsedTime(start).TotalSeconds;
            for (; sent < 1080 * now; sent++)
                pest.Client.RaiseEvent(1, dirt);

            if (said.Count < 4 * now)
            {
                third.Client.RaiseEvent(2);
                said.Add(Stopwatch.GetTimestamp());
            }

            Poll();
            for (var count = victim.Heard.Count(text => text.StartsWith("event 2")); heard < count; heard++)
                slowest = Math.Max(slowest, Stopwatch.GetElapsedTime(said[heard]).TotalSeconds);
        });
        Wait.Until(() => victim.Heard.Count(text => text.StartsWith("event 2")) == said.Count, Poll);
        Assert.DoesNotContain(victim.Heard.Concat(third.Heard), text => text.StartsWith("disconnected"));
        Assert.Contains("disconnected Banned", pest.Heard);
        Assert.InRange(slowest, 0.2, 2);

        void Poll()
        {
            first.Client.Poll();
            second.Client.Poll();
            third.Client.Poll();
        }
    }

    [Fact]
    public void Who_only_answers_others_is_not_cut_off_for_it()
    {
        using var master = new RoomPlayer(server, "answer-a").Connect().Create("answer");
        using var one = new RoomPlayer(server, "answer-b").Connect().Join("answer");
        using var two = new RoomPlayer(server, "answer-c").Connect().Join("answer");
        using var three = new RoomPlayer(server, "answer-d").Connect().Join("answer");
        RoomPlayer[] askers = [one, two, three];
        var bot = master.Client.CreateRoomObject("bot", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => askers.All(asker => asker.Items.Count == 1), Poll);
        master.OnHeard = text =>
        {
            if (text.StartsWith("call Ask"))
                master.Client.Call(bot, "Answer", CallTarget.Others);
        };
        var start = Stopwatch.GetTimestamp();
        var asked = 0;
        Wait.For(8, () =>
        {
            for (; asked < 270 * Stopwatch.GetElapsedTime(start).TotalSeconds; asked++)
            {
                foreach (var asker in askers)
                    asker.Client.Call(asker.Client.FindView(bot.Id)!, "Ask", CallTarget.Master);
            }

            Poll();
        });
        Wait.Until(() => one.Arguments.Count == askers.Length * asked, Poll);

        void Poll()
        {
            foreach (var player in askers.Append(master))
                player.Client.Poll();
        }
    }

    [Fact]
    public void Nobody_fills_a_room_with_his_comings_and_goings()
    {
        using var honest = new RoomPlayer(server, "door-a").Connect().Create("door");
        var pest = server.LogIn("door-b");
        var start = Stopwatch.GetTimestamp();
        for (var time = 0; time < 14; time++)
        {
            var link = new UdpLink([server.Server.Address], pest, OnlineService.Rooms, "1");
            Wait.Until(() => link.State == LinkState.Open, () => link.Poll(_ => { }));
            link.Send(new WireWriter().Begin((byte)RoomRequest.JoinByName).Map(new Dictionary<string, object?> { ["a"] = new string('x', 8000) }).String("door").Written);
            _ = link.Close();
        }

        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 3, 60);
        Wait.Until(() => honest.Heard.Count(text => text.StartsWith("entered")) == 14, honest.Client.Poll);
    }

    [Fact]
    public void Strangers_write_nobodys_name_into_the_log()
    {
        var honest = server.LogIn("log-victim");
        using var liar = new RoomClient();
        liar.Connect(new RoomConnection([server.Server.Address], honest with { Token = server.LogIn("log-liar").Token }, "1"));
        Wait.Until(() => liar.State == ClientState.Disconnected, liar.Poll);
        Assert.DoesNotContain(honest.UserId, server.LogText);
    }

    [Fact]
    public async Task A_channel_named_a_thousand_times_tells_its_history_once_and_nobody_asks_for_it_without_end()
    {
        using var talker = new ChatPlayer(server, "echo-a").Connect();
        talker.Client.Subscribe("echo");
        Wait.Until(() => talker.Client.CanChatInChannel("echo"), talker.Client.Service);
        for (var line = 0; line < 10; line++)
            talker.Client.Publish("echo", new string('x', ChatClient.MaxLineLength));
        Wait.Until(() => talker.Lines("echo").Count == 10, talker.Client.Service);

        var heard = 0;
        var link = new UdpLink([server.Server.Address], server.LogIn("echo-b"), OnlineService.Chat, "1");
        Wait.Until(() => link.State == LinkState.Open, Poll);
        var wanted = new ChatSubscription("echo", 100, true, 0);
        link.Send(new WireWriter().Begin((byte)ChatRequest.Begin).Int(2).Value(null).Long(0)
            .Texts([.. Enumerable.Repeat(talker.Id, 1000)]).List([.. Enumerable.Repeat(wanted, 1000)], (item, one) => one.Write(item)).Written);
        Wait.Until(() => heard >= 12, Poll);
        Wait.For(0.3, Poll);
        Assert.Equal(12, heard);

        var request = new WireWriter().Begin((byte)ChatRequest.Subscribe);
        wanted.Write(request);
        for (var time = 0; time < 1100; time++)
            link.Send(request.Written);
        Wait.Until(() => link.State == LinkState.Closed, Poll);
        Assert.Equal(DisconnectCause.Banned, link.Cause);
        talker.Client.SendPrivate(talker.Id, "still here");
        Wait.Until(() => talker.Heard[^1].EndsWith("still here"), talker.Client.Service);
        await link.Close();

        void Poll() => link.Poll(_ => heard++);
    }

    [Fact]
    public async Task Who_floods_a_player_far_away_with_private_lines_is_cut_off_before_the_others_wait()
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Delay = 120 };
        using var victim = new ChatPlayer(server, "letters-a").Connect(network.Address);
        using var friend = new ChatPlayer(server, "letters-b").Connect();
        var link = new UdpLink([server.Server.Address], server.LogIn("letters-c"), OnlineService.Chat, "1");
        Wait.Until(() => link.State == LinkState.Open, Poll);
        link.Send(new WireWriter().Begin((byte)ChatRequest.Begin).Int(2).Value(null).Long(0).Count(0).Count(0).Written);
        for (var letter = 0; letter < 28; letter++)
            link.Send(new WireWriter().Begin((byte)ChatRequest.SendPrivate).String(victim.Id).String(new string('x', 64_000)).Written);
        Wait.Until(() => link.State == LinkState.Closed, Poll);
        Assert.Equal(DisconnectCause.Banned, link.Cause);
        friend.Client.SendPrivate(victim.Id, "are you there?");
        Wait.Until(() => victim.Heard[^1].EndsWith("are you there?"), Poll, seconds: 3);
        await link.Close();

        void Poll()
        {
            link.Poll(_ => { });
            victim.Client.Service();
            friend.Client.Service();
        }
    }

    [Fact]
    public void Who_confirms_nothing_loses_letters_and_silences_nobody()
    {
        using var victim = new ChatPlayer(server, "deaf-a").Connect();
        using var friend = new ChatPlayer(server, "deaf-b").Connect();
        var pest = new LetterReader(server, "deafpest");
        Wait.Until(() => pest.IsLetIn, pest.Step);
        pest.IsDeaf = true;
        for (var answer = 0; answer < 400; answer++)
            victim.Client.SendPrivate(pest.User, $"{answer}");

        var spoken = Stopwatch.GetTimestamp();
        victim.Client.SendPrivate(friend.Id, "still here");
        Wait.Until(() => friend.Heard[^1].EndsWith("still here"), Poll, seconds: 3);
        Assert.InRange(Stopwatch.GetElapsedTime(spoken).TotalSeconds, 0, 3);

        // What he missed comes in its order, up to what is kept for him.
        pest.IsDeaf = false;
        Wait.Until(() => pest.Letters.Count >= 260, Poll);
        Wait.For(0.5, Poll);
        Assert.Equal(Enumerable.Range(0, 260).Select(number => $"{number}"), pest.Letters);
        victim.Client.SendPrivate(pest.User, "once more");
        Wait.Until(() => pest.Letters[^1] == "once more", Poll);
        pest.Kill();

        void Poll()
        {
            victim.Client.Service();
            friend.Client.Service();
            pest.Step();
        }
    }

    [Fact]
    public void Letters_that_wait_cost_the_server_nothing()
    {
        var home = new object();
        var receivers = Enumerable.Range(0, 300).Select(static number => (Letters: new ChatLetters(), Peer: new SlowReader($"{number}"))).ToList();
        foreach (var (letters, peer) in receivers)
        {
            // Each of them has one line under way and one that waits, but for the first: his arrives, and nobody's place is free.
            for (var line = 0; line < 2; line++)
                for (var sender = line; sender < 199; sender++)
                    letters.Send(peer, new SlowReader($"sender {sender}") { Place = home }, 1, static _ => new byte[20]);
            peer.First!.Confirm();
        }

        var fastest = Enumerable.Range(0, 5).Min(_ =>
        {
            var start = Stopwatch.GetTimestamp();
            foreach (var (letters, peer) in receivers)
                letters.SendWaiting(peer);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
        Assert.InRange(fastest, 0, 10);
    }

    [Fact]
    public void A_call_to_the_master_that_grows_too_long_on_its_way_ends_nobody_else()
    {
        using var master = new RoomPlayer(server, "long-a").Connect().Create("long");
        using var pest = new RoomPlayer(server, "long-b").Connect().Join("long");
        using var other = new RoomPlayer(server, "long-c").Connect().Join("long");
        var bot = master.Client.CreateRoomObject("bot", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => pest.Items.Count == 1 && other.Items.Count == 1, Poll);

        // As long as a message can be, with what stands before the text.
        pest.Client.Call(pest.Client.FindView(bot.Id)!, "x", CallTarget.Master, new string('x', 256 * 1024 - 13));
        Wait.Until(() => pest.Heard.Contains("disconnected Banned"), Poll);
        other.Client.Call(other.Client.FindView(bot.Id)!, "Score", CallTarget.Master, 1);
        Wait.Until(() => master.Heard.Contains("call Score 1 from 3"), Poll);

        void Poll()
        {
            master.Client.Poll();
            pest.Client.Poll();
            other.Client.Poll();
        }
    }

    [Fact]
    public void A_fault_in_one_room_is_told_and_ends_that_room_alone()
    {
        var hub = new RoomHub(new RoomRules(), isOnline: true);
        var (broken, sound) = (new FaultyPeer("broken"), new FaultyPeer("sound"));
        foreach (var peer in new[] { broken, sound })
            hub.Receive(peer, new WireWriter().Begin((byte)RoomRequest.JoinOrCreate).Count(0).String(peer.UserId).String("").Count(6).Bool(true).Bool(true).Count(0).Count(0).Written);

        broken.IsBroken = true;
        List<Exception> faults = [];
        var guard = new CallbackGuard { Failed = faults.Add };
        for (var tick = 0; tick < 3; tick++)
            hub.Tick(guard);

        Assert.Single(faults);
        Assert.Equal((true, false), (broken.IsExpelled, sound.IsExpelled));
        Assert.Equal((true, false), (broken.Seat is null, sound.Seat is null));
    }

    [Fact]
    public void A_packet_for_a_lane_that_is_not_there_is_no_fault()
    {
        var token = RealtimeToken.Issue(new byte[32], "A", 1);
        var channel = new SecureChannel(token, new Hello(OnlineService.Chat, "A", 1, "", "", [], []).Redraw(), isServer: true) { IsFull = true };
        var gate = new PacketGate(_ => channel, _ => null);
        var place = new IPEndPoint(IPAddress.Loopback, 1);
        byte[] packet = [2, 0, 0, 255, .. new byte[20]];
        var length = packet.Length;
        gate.ProcessInboundPacket(ref place, ref packet, ref length);
        Assert.Equal(0, length);
    }

    [Fact]
    public async Task Who_could_not_be_answered_does_not_count_as_listening()
    {
        using var store = new BackendStore(Path.Combine(server.Folder, "listeners.db"), static _ => { });
        var pushes = new Pushes(store);
        await Assert.ThrowsAsync<IOException>(() => pushes.Receive("gone", 0, () => throw new IOException(), CancellationToken.None));

        // Somebody who listens would be looked for, and there is no such player.
        pushes.Send("sender", "gone", "online", [], waits: false);
    }

    [Fact]
    public void Nobody_talks_faster_than_a_person()
    {
        using var reader = new ChatPlayer(server, "fast-a").Connect();
        using var talker = new ChatPlayer(server, "fast-b").Connect();
        foreach (var player in new[] { reader, talker })
        {
            player.Client.Subscribe("fast");
            Wait.Until(() => player.Client.CanChatInChannel("fast"), player.Client.Service);
        }

        for (var line = 0; line < 100; line++)
            talker.Client.Publish("fast", $"{line}");
        talker.Client.SendPrivate(reader.Id, "done");
        Wait.Until(() => reader.Heard[^1].EndsWith("done"), reader.Client.Service);
        Assert.InRange(reader.Lines("fast").Count, ChatClient.LinesAtOnce, 3 * ChatClient.LinesAtOnce);
    }

    [Theory]
    [InlineData("a million former logins")]
    [InlineData("a name of four megabytes")]
    [InlineData("a key of a megabyte")]
    public void Who_says_more_than_a_request_needs_is_refused_at_once(string what)
    {
        using var client = LogIn($"wordy {what}");
        var answer = what switch
        {
            "a million former logins" => Try<Done>(client, done => client.LinkDevice(Device("wordy"), true, new string[1_000_000].Select(_ => "").ToArray(), done)).Error,
            "a name of four megabytes" => Try<AccountInfo>(client, done => client.GetAccountInfoByName(new string('x', 4_000_000), done)).Error,
            _ => Try<IReadOnlyDictionary<string, UserDataValue>>(client, done => client.GetUserData(client.PlayerId!, [new string('x', 1_000_000)], done)).Error,
        };
        Assert.Equal(BackendErrorCode.InvalidRequest, answer!.Code);
    }

    [Fact]
    public async Task One_address_has_not_all_connections()
    {
        var sockets = Enumerable.Range(0, 1200).Select(_ => new TcpClient()).ToArray();
        try
        {
            foreach (var socket in sockets)
                await socket.ConnectAsync(IPAddress.Loopback, server.Server.BackendAddress.Port);

            using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(5));
            Assert.Equal(0, await sockets[^1].GetStream().ReadAsync(new byte[1], patience.Token));
        }
        finally
        {
            foreach (var socket in sockets)
                socket.Dispose();
            // The other tests come from the same address.
            await server.Restart();
        }
    }

    [Fact]
    public async Task Who_asks_for_a_lot_waits_for_himself()
    {
        var turns = new Turns(places: 1);
        var greedy = Enumerable.Range(0, 50).Select(_ => turns.Enter("home", "greedy")).ToArray();
        await End(greedy[0]);
        var neighbour = turns.Enter("home", "neighbour");
        var stranger = turns.Enter("elsewhere", "stranger");
        await End(greedy[1]);
        await End(stranger);
        await End(neighbour);
        for (var next = 2; next < greedy.Length; next++)
            await End(greedy[next]);

        static async Task End(Task<Turns.Turn> turn)
        {
            Assert.True(turn.IsCompleted);
            (await turn).Dispose();
        }
    }

    [Fact]
    public void One_address_fills_no_disk_and_everybody_keeps_his_profile()
    {
        using var backend = new LoneBackend(Path.Combine(server.Folder, "hoard"));
        var hoarders = Enumerable.Range(0, 40).Select(number => backend.LogIn("10.0.0.1", $"hoard{number}")).ToArray();
        foreach (var (hoarder, key) in hoarders.SelectMany(hoarder => Enumerable.Range(0, 4).Select(key => (hoarder, key))))
            backend.Store("10.0.0.1", hoarder, $"{key}", 900_000);

        Assert.InRange(new FileInfo(backend.File).Length, 50_000_000, 80_000_000);
        Assert.Equal(0, backend.Store("10.0.0.1", backend.LogIn("10.0.0.1", "friend"), "profile", 100_000));
        Assert.Equal(0, backend.Store("10.0.0.2", backend.LogIn("10.0.0.2", "elsewhere"), "all", 900_000));

        backend.Limit(room: 0);
        Assert.Equal((int)BackendErrorCode.StorageFull, backend.TryLogIn("10.0.0.3", "late").Code);
        Assert.Equal(0, backend.Store("10.0.0.1", hoarders[0], "0", 900_000));
    }

    [Fact]
    public void The_last_room_on_the_disk_is_left_to_those_who_use_little()
    {
        using var backend = new LoneBackend(Path.Combine(server.Folder, "scarce"));
        backend.Limit(room: 300_000_000);
        var greedy = Enumerable.Range(0, 15).Select(number => backend.LogIn("10.0.0.1", $"scarce{number}")).ToArray();
        var kept = greedy.Sum(session => Enumerable.Range(0, 4).Count(key => backend.Store("10.0.0.1", session, $"{key}", 900_000) == 0));
        Assert.InRange(kept, 20, 45);
        Assert.Equal(0, backend.Store("10.0.0.2", backend.LogIn("10.0.0.2", "modest"), "all", 900_000));
    }

    [Fact]
    public void Guessing_a_password_locks_out_nobody_but_the_guesser()
    {
        using var backend = new LoneBackend(Path.Combine(server.Folder, "guess"));
        var owner = backend.LogIn("10.0.0.1", "guess-owner");
        var identity = backend.SignIn("10.0.0.1", owner, "right");
        Assert.Equal(0, backend.Ask("10.0.0.1", owner, request => request.Begin((byte)BackendOperation.LinkIdentity).String("google").String(identity.Text).Bool(false)).Code);
        for (var time = 0; time < 20; time++)
            backend.SignIn("10.0.0.2", null, $"guess {time}");

        Assert.Equal((int)BackendErrorCode.TooManyRequests, backend.SignIn("10.0.0.2", null, "right").Code);
        Assert.Equal(0, backend.SignIn("10.0.0.3", null, "right").Code);

        // From everywhere together there is a limit too, but not for the owner, who still needs the password.
        Parallel.For(0, 120, number => backend.SignIn($"10.0.1.{number}", null, "guess"));
        Assert.Equal((int)BackendErrorCode.TooManyRequests, backend.SignIn("10.0.0.4", null, "right").Code);
        Assert.Equal((int)BackendErrorCode.WrongCredentials, backend.SignIn("10.0.0.4", owner, "guess").Code);
        Assert.Equal(0, backend.SignIn("10.0.0.4", owner, "right").Code);
    }

    private BackendClient LogIn(string device)
    {
        var client = server.Connect();
        Ask<LoginAnswer>(client, done => client.LoginWithDevice(Device(device), true, done));
        return client;
    }

    private sealed class FaultyPeer(string userId) : HubPeer(userId, "1")
    {
        public bool IsBroken { get; set; }

        public bool IsExpelled { get; private set; }

        public override TimeSpan Silence => IsBroken ? throw new InvalidOperationException("a fault") : TimeSpan.Zero;

        public override void Expel() => IsExpelled = true;

        public override void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered, Receipt? receipt = null) { }

        public override void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery) { }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_shows_only_that_he_is_there_is_let_go_and_kept_out_and_nobody_on_a_bad_line_is(bool hearsEnds)
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Delay = 300, Trouble = 0.3 };
        using var slow = new ChatPlayer(server, "mute-a").Connect(network.Address);
        using var friend = new ChatPlayer(server, "mute-b").Connect();
        var name = $"mutepest{hearsEnds}";
        var pest = new LetterReader(server, name);
        Wait.Until(() => pest.IsLetIn, pest.Step);
        pest.IsDeaf = true;
        pest.HearsEnds = hearsEnds;
        var (start, said) = (Stopwatch.GetTimestamp(), 0);
        Wait.Until(() => pest.Fault is not null, Poll, seconds: 30);
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 8, 20);
        pest.Kill();

        pest = new LetterReader(server, name);
        Wait.Until(() => pest.Fault is not null, Poll);
        pest.Kill();
        Wait.Until(() => slow.Heard.Count(line => line.Contains("still there")) == said, Poll);
        Assert.True(said > 20);

        void Poll()
        {
            if (pest.IsDeaf && said < 4 * Stopwatch.GetElapsedTime(start).TotalSeconds)
            {
                // He confirms the end of some long words, and is told nothing more.
                if (!hearsEnds || said < 5)
                    friend.Client.SendPrivate(pest.User, hearsEnds ? new string('?', 2500) : "are you there?");
                friend.Client.SendPrivate(slow.Id, $"still there {said++}");
            }

            slow.Client.Service();
            friend.Client.Service();
            pest.Step();
        }
    }

    private sealed class SlowReader(string userId) : HubPeer(userId, "1")
    {
        public object? Place { get; init; }

        public Receipt? First { get; private set; }

        public override object Home => Place ?? this;

        public override void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered, Receipt? receipt = null) => First ??= receipt;

        public override void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery) { }
    }

    /// <summary>Keeps the private lines that reach him.</summary>
    private sealed class LetterReader(TestServer server, string user)
        : CrowdLink(server.Server.Address.Port, File.ReadAllBytes(Path.Combine(server.Folder, "server.key")), OnlineService.Chat, user, version: "1")
    {
        public List<string> Letters { get; } = [];

        protected override void Begin() => Send(Writer.Begin((byte)ChatRequest.Begin).Int(2).Value(null).Long(0).Count(0).Count(0));

        protected override void Hear(ReadOnlySpan<byte> message)
        {
            var reader = new WireReader(message);
            if ((ChatNotice)reader.Byte() == ChatNotice.PrivateMessage && reader.String() != User)
                Letters.Add(reader.String());
        }
    }

    /// <summary>Says that a lot comes, and sends a little of it.</summary>
    private sealed class Unfinished(CancellationToken end) : HttpContent
    {
        protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
        {
            await stream.WriteAsync(new byte[1000], end);
            await stream.FlushAsync(end);
            await Task.Delay(Timeout.Infinite, end);
        }

        protected override bool TryComputeLength(out long length)
        {
            length = 3_000_000;
            return true;
        }
    }
}
