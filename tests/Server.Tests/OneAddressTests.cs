using System.Diagnostics;
using System.Globalization;
using System.Net.Http.Headers;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Chat;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;
using Sixfold.Server.Backend;
using Xunit.Abstractions;

namespace Sixfold.Server.Tests;

/// <summary>
/// What a player with many accounts behind one address can do to the others. SIXFOLD_GUESTS=300 says how many accounts, and --logger
/// "console;verbosity=detailed" shows the figures.
/// </summary>
[Collection(nameof(Alone))]
public sealed class OneAddressTests(ITestOutputHelper output)
{
    private const int Threads = 4;
    private const double Seconds = 4, RoundsPerSecond = 500;
    private const string Stranger = "127.0.0.2";
    private static readonly string LongLine = new('x', ChatClient.MaxLineLength);
    private static readonly string LongAnswer = new('x', 6000);
    private static readonly int Guests = int.Parse(Environment.GetEnvironmentVariable("SIXFOLD_GUESTS") ?? "60", CultureInfo.InvariantCulture);

    /// <summary>What each guest does, by the number of the round.</summary>
    private static readonly Dictionary<string, Action<CrowdLink, int>> Attacks = new()
    {
        ["long lines"] = (guest, round) =>
        {
            if (round < 12)
                guest.Send(guest.Writer.Begin((byte)ChatRequest.Publish).String("main").String(LongLine));
        },
        ["private lines"] = (guest, round) =>
        {
            for (var line = 0; line < 20 && round < 50; line++)
                guest.Send(guest.Writer.Begin((byte)ChatRequest.SendPrivate).String($"honest{line % 4}").String("buy"));
        },
        ["histories"] = (guest, round) =>
        {
            if (round < 12)
                guest.Send(guest.Writer.Begin((byte)ChatRequest.Publish).String("main").String(LongLine));
            else if (round < 200)
                guest.Send(Subscribe(guest, history: 100));
        },
        ["coming and going"] = (guest, round) =>
        {
            if (round >= 500)
                return;

            guest.Send(guest.Writer.Begin((byte)ChatRequest.Unsubscribe).Texts(["main"]));
            guest.Send(Subscribe(guest, history: 0));
        },
        ["news for everybody"] = (guest, round) =>
        {
            if (round < 500)
                guest.Send(guest.Writer.Begin((byte)ChatRequest.SetStatus).Int(2).Value(LongLine[..ChatClient.MaxStatusMessage]));
        },
        ["shouts in full rooms"] = (guest, round) =>
        {
            if (round % 2 == 0)
                guest.Send(guest.Writer.Begin((byte)RoomRequest.RaiseEvent).Byte(1).Value("x"));
        },
        ["long shouts in full rooms"] = (guest, round) =>
        {
            if (round % 8 == 0)
                guest.Send(guest.Writer.Begin((byte)RoomRequest.RaiseEvent).Byte(1).Value(LongLine[..900]));
        },
        ["unconfirmed answers"] = (guest, round) =>
        {
            guest.IsDeaf = true;
            for (var line = 0; line < 20 && round < 50; line++)
                guest.Send(guest.Writer.Begin((byte)ChatRequest.SendPrivate).String(line % 5 == 0 ? $"guest{round}" : $"honest{line % 4}").String("play?"));
        },
        ["one channel a thousand times"] = (guest, round) =>
        {
            if (round < 20)
                guest.Send(Begin(guest, [.. Enumerable.Repeat("honest0", 1000)], [.. Enumerable.Repeat("main", 1000)]));
        },
        ["friends by the hundred"] = (guest, round) =>
        {
            string[] friends = [.. Enumerable.Range(0, 500).Select(number => $"honest{number}")];
            if (round >= 20)
                return;

            guest.Send(guest.Writer.Begin((byte)ChatRequest.RemoveFriends).Texts(friends));
            guest.Send(guest.Writer.Begin((byte)ChatRequest.AddFriends).Texts(friends));
        },
        ["long answers in full rooms"] = (guest, round) =>
        {
            // Each has an object. Who is called there answers, and his answer is long.
            var member = (CrowdMember)guest;
            if (round == 0)
                guest.Send(guest.Writer.Begin((byte)RoomRequest.CreateObject).Int(ViewOf(member.ActorNumber)).Bool(false).String("x").Vector(default).Rotation(default).Count(0));
            if (member.TakeCall())
                guest.Send(guest.Writer.Begin((byte)RoomRequest.Call).Byte((byte)CallTarget.Others).Int(ViewOf(member.ActorNumber)).String("x").Values([LongAnswer]));

            var other = member.ActorNumber % 16 + 1;
            if (round % 50 == 49)
                guest.Send(guest.Writer.Begin((byte)RoomRequest.Call).Byte(HostedRoom.CallOnePlayer).Count(other).Int(ViewOf(other)).String("x").Count(0));

            static int ViewOf(int actor) => actor * HostedRoom.ViewIdsPerActor + 1;
        },
    };

    [Theory]
    [InlineData("long lines")]
    [InlineData("private lines")]
    [InlineData("histories")]
    [InlineData("coming and going")]
    [InlineData("news for everybody")]
    [InlineData("shouts in full rooms")]
    [InlineData("long shouts in full rooms")]
    [InlineData("unconfirmed answers")]
    [InlineData("one channel a thousand times")]
    [InlineData("friends by the hundred")]
    [InlineData("long answers in full rooms")]
    public void Many_accounts_at_one_address_keep_nobody_else_waiting(string what) => Alone.Measure(_ =>
    {
        using var server = new ServerProcess();
        using var crowd = new HonestCrowd(server, "honest", 4);
        using var family = new HonestCrowd(server, "family", 2, Stranger);
        crowd.WaitUntilAllTalk();
        crowd.FillHistory();
        family.WaitUntilAllTalk();
        var isChat = !what.EndsWith("rooms");
        var guests = Enumerable.Range(0, Guests)
            .Select(number => isChat
                ? new CrowdLink(server.Port, server.Key, OnlineService.Chat, $"guest{number}", Stranger)
                : new CrowdMember(server.Port, server.Key, $"guest{number}", $"full {number / 16}", 1, Stranger, roomSize: 16)).ToArray();
        var threads = Enumerable.Range(0, Threads).Select(index => new Thread(() => Attack(guests.Where((_, number) => number % Threads == index).ToArray()))).ToArray();
        var work = server.WorkSeconds;
        foreach (var thread in threads)
            thread.Start();
        foreach (var thread in threads)
            thread.Join();
        Thread.Sleep(1000);

        var sent = guests.Sum(guest => guest.BytesReceived);
        output.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{what}, {guests.Length} guests: longest wait {crowd.LongestWait:0} ms, at their address {family.LongestWait:0} ms; {guests.Count(guest => guest.Fault is not null)} guests cut off, {sent / 1e6:0.0} MB sent to them; server {server.Megabytes} MB, {server.WorkSeconds - work:0.0} s of work"));
        foreach (var guest in guests)
            guest.Kill();
        Assert.Empty(crowd.Faults.Concat(family.Faults));
        Assert.InRange(server.Megabytes, 30, 300);
        Assert.InRange(crowd.LongestWait, 0, 500);

        // What is sent again to those who confirm nothing isn't counted.
        if (!what.StartsWith("unconfirmed"))
            Assert.InRange(sent, 0, (Seconds + 2) * AddressShare.Usual + 50_000 * Guests);

        // Players at the same address as the attacker wait a little, but aren't cut off.
        Assert.InRange(family.LongestWait, 0, 2000);

        void Attack(CrowdLink[] mine)
        {
            while (mine.Any(guest => guest.Fault is null && guest is { IsLetIn: false } or CrowdMember { ActorNumber: 0 }))
                Step(mine);

            foreach (var guest in mine.Where(_ => isChat))
                guest.Send(Begin(guest, [.. Enumerable.Range(0, what.StartsWith("news") ? Guests : 0).Select(number => $"guest{number}")], ["main"]));

            var start = Stopwatch.GetTimestamp();
            for (var round = 0; Stopwatch.GetElapsedTime(start).TotalSeconds is var time && time < Seconds;)
            {
                if (round < RoundsPerSecond * time)
                {
                    foreach (var guest in mine.Where(guest => guest.Fault is null))
                        Attacks[what](guest, round);

                    round++;
                }

                // Nobody takes the histories that he has asked for.
                if (what != "histories" || time < 1)
                    Step(mine);
            }
        }
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Thirty_at_one_address_come_back_at_once_and_play_and_talk_on(bool isServerNew) => Alone.Measure(_ =>
    {
        using var server = new ServerProcess();
        using (var before = new HonestCrowd(server, "honest", 6))
        {
            before.WaitUntilAllTalk();
            before.FillHistory();
        }

        if (isServerNew)
            server.Restart();

        // Each game logs in and reads its profile.
        var start = Stopwatch.GetTimestamp();
        var players = Enumerable.Range(0, 30).Select(number => Task.Factory.StartNew(() => LogIn(server, number), TaskCreationOptions.LongRunning)).ToArray();
        Task.WaitAll(players);
        var login = Stopwatch.GetElapsedTime(start).TotalSeconds;

        using var crowd = new HonestCrowd(server, "honest", 30, Stranger);
        crowd.WaitUntilAllTalk();
        Thread.Sleep(3000);
        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"server new {isServerNew}: all logged in after {login:0.0} s, in rooms and chat {crowd.SecondsUntilAllTalk:0.0} s later, then longest wait {crowd.LongestWait:0} ms; {server.Megabytes} MB"));
        Assert.Empty(crowd.Faults);
        Assert.InRange(crowd.LongestWait, 0, 500);
        Assert.InRange(crowd.SecondsUntilAllTalk, 0, 3);
        Assert.InRange(login, 0, 5);
    });

    [Fact]
    public async Task Answers_that_nobody_takes_fill_no_memory()
    {
        using var server = new ServerProcess();
        using var crowd = new HonestCrowd(server, "honest", 4);
        using var http = new HttpClient(new SocketsHttpHandler { SslOptions = { RemoteCertificateValidationCallback = (_, _, _, _) => true } });
        var secrets = new Secrets(server.Key);
        string[] keys = ["0", "1", "2", "3"];
        foreach (var key in keys)
            (await Ask("hoard", request => request.Begin((byte)BackendOperation.SetUserData).String(key).String(new string('x', 990_000)).Bool(true))).Dispose();

        crowd.WaitUntilAllTalk();
        var answers = await Task.WhenAll(Enumerable.Range(0, 2 * Guests)
            .Select(number => Ask($"guest{number / 2}", request => request.Begin((byte)BackendOperation.GetUserData).String("hoard").Texts(keys))));
        await Task.Delay(2000);
        var given = answers.Count(answer => answer.Content.Headers.ContentLength > 3_000_000);
        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{Guests} guests, {given} answers: longest wait {crowd.LongestWait:0} ms; server {server.Megabytes} MB"));
        foreach (var answer in answers)
            answer.Dispose();
        Assert.Empty(crowd.Faults);
        Assert.InRange(given, 1, 2 * Guests);
        Assert.InRange(server.Megabytes, 30, 300);

        Task<HttpResponseMessage> Ask(string player, Action<WireWriter> write)
        {
            var body = new WireWriter();
            write(body);
            var request = new HttpRequestMessage(HttpMethod.Post, $"https://127.0.0.1:{server.Port}") { Content = new ByteArrayContent(body.Written.ToArray()) };
            request.Headers.Authorization = new AuthenticationHeaderValue(secrets.Seal("session", player, TimeSpan.FromHours(1)));
            return http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead);
        }
    }

    [Fact]
    public async Task A_client_that_has_to_wait_does_not_send_all_again_and_again()
    {
        var folder = Directory.CreateTempSubdirectory("sixfold-wait-").FullName;
        await using (var server = await GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0, BackendPort = 0, BytesForAddress = 1 }))
        {
            var client = new CrowdLink(server.Address.Port, File.ReadAllBytes(Path.Combine(folder, "server.key")), OnlineService.Chat, "patient");
            Wait.Until(() => client.IsLetIn, client.Step);
            client.Send(client.Writer.Begin((byte)ChatRequest.Begin).Int(2).Value(null).Long(0).Count(0).Count(0));
            for (var line = 0; line < 300; line++)
                client.Send(client.Writer.Begin((byte)ChatRequest.SendPrivate).String("nobody").String(LongLine[..800]));

            Wait.For(1.5, client.Step);
            var before = client.PacketsSent;
            Wait.For(2, client.Step);
            output.WriteLine($"{client.PacketsSent - before} packets");
            Assert.Null(client.Fault);
            Assert.InRange(client.PacketsSent - before, 5, 300);
            client.Kill();
        }

        Directory.Delete(folder, recursive: true);
    }

    private static void LogIn(ServerProcess server, int number)
    {
        using var client = new BackendClient(new ServerAddress("127.0.0.1", server.Port));
        TestServer.Ask<LoginAnswer>(client, done => client.LoginWithDevice(TestServer.Device($"thirty{number}"), create: true, done));
        TestServer.Ask<Credentials>(client, client.GetRealtimeToken);
        TestServer.Ask<Done>(client, done => client.SetUserData("profile", new string('x', 300_000), isPublic: false, done));
        TestServer.Ask<IReadOnlyDictionary<string, UserDataValue>>(client, done => client.GetUserData(client.PlayerId!, ["profile"], done));
    }

    private static WireWriter Begin(CrowdLink guest, string[] friends, string[] channels) => guest.Writer.Begin((byte)ChatRequest.Begin).Int(2).Value(null).Long(0)
        .Texts(friends).List(channels, static (item, channel) => new ChatSubscription(channel, 100, true, 0).Write(item));

    private static WireWriter Subscribe(CrowdLink guest, int history)
    {
        var request = guest.Writer.Begin((byte)ChatRequest.Subscribe);
        new ChatSubscription("main", history, true, 0).Write(request);
        return request;
    }

    private static void Step(CrowdLink[] links)
    {
        foreach (var link in links)
            link.Step();

        Thread.Sleep(1);
    }
}
