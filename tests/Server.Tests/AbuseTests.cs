using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Numerics;
using Sixfold.Online.Backend;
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
        var shares = Enumerable.Range(0, 100).Select(number => memory.Enter($"{number}", 8)!).ToArray();
        Assert.False(shares[0].TryTake(9_000_000));
        var granted = shares.Count(share => share.TryTake(5_000_000));
        Assert.InRange(granted, 40, 60);
        using (var share = memory.Enter("honest", 8)!)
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

    [Fact]
    public void One_member_fills_nobodys_room_with_objects()
    {
        using var honest = new RoomPlayer(server, "crowd-a").Connect().Create("crowd");
        using var pest = new RoomPlayer(server, "crowd-b").Connect().Join("crowd");
        for (var i = 0; i < 1000; i++)
            pest.Client.Create("soldier", Vector3.Zero, Quaternion.Identity);

        Wait.Until(() => pest.Items.Count < 50, Poll);
        honest.Client.Create("box", Vector3.Zero, Quaternion.Identity);
        Wait.Until(() => pest.Heard.Contains("object box "), Poll);
        Assert.InRange(honest.Items.Count, 15, 40);

        void Poll()
        {
            honest.Client.Poll();
            pest.Client.Poll();
        }
    }

    /// <summary>350 bytes, 1,080 times a second: as much as a changed client gets through. The victims are far away.</summary>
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

    private BackendClient LogIn(string device)
    {
        var client = server.Connect();
        Ask<LoginAnswer>(client, done => client.LoginWithDevice(Device(device), true, done));
        return client;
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
