using System.Net.Sockets;
using System.Numerics;
using Sixfold.Online;
using Sixfold.Online.Links;
using Sixfold.Online.Movement;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Tests;

/// <summary>What happens on real networks, and what strangers try.</summary>
public sealed class FaultTests(TestServer server) : IClassFixture<TestServer>
{
    [Fact]
    public void When_the_master_is_killed_the_next_one_takes_over_and_the_match_goes_on()
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var victim = new RoomPlayer(server, "killed-a").Connect(by: network.Address).Create("killed");
        using var heir = new RoomPlayer(server, "killed-b").Connect().Join("killed");
        using var third = new RoomPlayer(server, "killed-c").Connect().Join("killed");
        var bot = victim.Client.CreateRoomObject("bot", Vector3.Zero, Quaternion.Identity)!;
        victim.Client.Create("soldier", Vector3.Zero, Quaternion.Identity);
        Wait.Until(() => heir.Items.Count == 2 && third.Items.Count == 2, () => Poll(victim, heir, third));

        network.IsCut = true;
        heir.OnHeard = text =>
        {
            if (text.StartsWith("gone"))
                heir.Client.CreateRoomObject("substitute", Vector3.Zero, Quaternion.Identity);
        };
        var hits = 0;
        Wait.Until(() => third.Heard.Contains("object substitute "), () =>
        {
            heir.Client.Call(heir.Client.FindView(bot.Id)!, "Hit", CallTarget.Others, hits++);
            Poll(victim, heir, third);
        }, seconds: 8);
        Assert.Contains("gone 1, master 2", third.Heard);
        Assert.Equal(Enumerable.Range(0, third.Arguments.Count), third.Arguments.Select(call => (int)call[0]!));
        Assert.True(heir.Client.FindView(bot.Id)!.IsMine);
        Assert.Equal(2, third.Items.Count);
        Wait.Until(() => victim.Heard.Contains("disconnected Lost"), victim.Client.Poll);
        Assert.Equal("left", victim.Heard[^2]);
    }

    [Fact]
    public void With_a_tenth_of_all_packets_lost_doubled_and_overtaken_everything_arrives_once_and_in_order()
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Trouble = 0.1, Delay = 5 };
        using var sender = new RoomPlayer(server, "lossy-a").Connect(by: network.Address).Create("lossy");
        using var receiver = new RoomPlayer(server, "lossy-b").Connect(by: network.Address).Join("lossy");
        var view = sender.Client.Create("box", Vector3.Zero, Quaternion.Identity)!;
        for (var number = 0; number < 1000; number++)
            sender.Client.Call(view, "Count", CallTarget.Others, number, number % 100 == 0 ? new string('x', 20_000) : null);

        Wait.Until(() => receiver.Arguments.Count == 1000, () => Poll(sender, receiver), seconds: 30);
        Assert.Equal(Enumerable.Range(0, 1000), receiver.Arguments.Select(call => (int)call[0]!));
        Wait.For(0.3, () => Poll(sender, receiver));
        Assert.Equal(1000, receiver.Arguments.Count);
    }

    [Fact]
    public async Task A_stopped_server_says_so_and_the_same_token_opens_it_again()
    {
        using var player = new RoomPlayer(server, "restart-a").Connect().Create("restart");
        player.Client.IsMessageQueueRunning = false;
        await server.Restart();
        Wait.Until(() => player.Heard.Contains("disconnected ServerStopped"), player.Client.Poll);
        Assert.Equal("left", player.Heard[^2]);
        player.Connect();
        Assert.True(player.Client.IsMessageQueueRunning);
        player.Create("restart");
    }

    [Theory]
    [InlineData("random bytes")]
    [InlineData("an object under another player's id")]
    [InlineData("a place that is no number")]
    [InlineData("a list of two thousand million items")]
    [InlineData("far too much")]
    public async Task Who_sends_what_no_client_sends_is_cut_off_and_nobody_else_notices(string what)
    {
        using var one = new RoomPlayer(server, "honest-a").Connect().Create($"honest {what}");
        using var two = new RoomPlayer(server, "honest-b").Connect().Join($"honest {what}");
        var link = new UdpLink([server.Server.Address], server.LogIn($"rogue {what}"), OnlineService.Rooms, "1");
        Wait.Until(() => link.State == LinkState.Open, () => link.Poll(_ => { }));
        link.Send(new WireWriter().Begin((byte)RoomRequest.JoinByName).Count(0).String($"honest {what}").Written);
        Wait.Until(() => one.Heard.Contains("entered 3"), one.Client.Poll);

        var message = new WireWriter();
        switch (what)
        {
            case "random bytes":
                message.Begin(200).Bytes([1, 2, 3]);
                break;
            case "an object under another player's id":
                message.Begin((byte)RoomRequest.CreateObject).Int(HostedRoom.ViewIdsPerActor + 1).Bool(false).String("x").Vector(default).Rotation(default).Count(0);
                break;
            case "a place that is no number":
                MovementStreams.Write(message.Begin((byte)RoomRequest.Move), 1, 1, new MovementState { Position = new Vector3(float.NaN) });
                break;
            case "a list of two thousand million items":
                message.Begin((byte)RoomRequest.RaiseEvent).Byte(1).Byte((byte)WireKind.ObjectArray).Count(int.MaxValue);
                break;
            default:
                message.Begin((byte)RoomRequest.RaiseEvent).Byte(1).Value(null);
                for (var i = 0; i < 20_000; i++)
                    link.Send(message.Written);
                break;
        }

        link.Send(message.Written);
        Wait.Until(() => link.State == LinkState.Closed, () => link.Poll(_ => { }));
        Assert.Equal(DisconnectCause.Banned, link.Cause);
        Wait.Until(() => one.Heard.Contains("gone 3, master 1") && two.Heard.Contains("gone 3, master 1"), () => Poll(one, two));
        one.Client.RaiseEvent(2);
        Wait.Until(() => two.Heard.Contains("event 2  from 1"), () => Poll(one, two));
        await link.Close();
    }

    [Fact]
    public void Who_floods_a_channel_is_cut_off_and_stays_out_for_a_while()
    {
        using var reader = new ChatPlayer(server, "flood-a").Connect();
        using var flooder = new ChatPlayer(server, "flood-b").Connect();
        reader.Client.Subscribe("flood");
        flooder.Client.Subscribe("flood");
        Wait.Until(() => reader.Client.CanChatInChannel("flood") && flooder.Client.CanChatInChannel("flood"), Service);
        for (var line = 0; line < 5000; line++)
            flooder.Client.Publish("flood", "x");

        Wait.Until(() => flooder.Heard.Contains("disconnected Banned") && reader.Heard.Contains($"unsubscribed flood {flooder.Id}"), Service);
        Assert.InRange(reader.Lines("flood").Count, 1, 2000);
        flooder.Client.Connect(server.Server.Address, flooder.Credentials, "1", 2);
        Wait.Until(() => flooder.Heard.Contains("disconnected Refused"), Service);

        void Service()
        {
            reader.Client.Service();
            flooder.Client.Service();
        }
    }

    [Fact]
    public void Nobody_gets_in_with_anothers_name_and_noise_on_the_port_does_no_harm()
    {
        using var noise = new UdpClient();
        var random = new Random(1);
        for (var i = 0; i < 2000; i++)
        {
            var packet = new byte[random.Next(1, 200)];
            random.NextBytes(packet);
            noise.Send(packet, server.Server.Address.Host, server.Server.Address.Port);
        }

        var victim = server.LogIn("name-victim");
        foreach (var credentials in new[] { victim with { Token = server.LogIn("name-thief").Token }, victim with { Token = "9999999999.AAAA" }, new Credentials("a:b", victim.Token) })
        {
            using var thief = new RoomClient();
            thief.Connect(new RoomConnection([server.Server.Address], credentials, "1"));
            var heard = new CauseListener();
            thief.AddTarget(heard);
            Wait.Until(() => heard.Cause != DisconnectCause.None, thief.Poll);
            Assert.True(heard.Cause.IsFailureToOpen());
        }

        using var player = new RoomPlayer(server, "name-victim").Connect();
    }

    [Fact]
    public async Task A_full_server_lets_the_next_one_in_when_somebody_leaves()
    {
        var folder = Directory.CreateDirectory(Path.Combine(server.Folder, "small")).FullName;
        File.Copy(Path.Combine(server.Folder, "server.key"), Path.Combine(folder, "server.key"));
        await using var small = await GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0, MaxPlayers = 1 });

        // A player needs one connection to each of the three services.
        using var first = new RoomPlayer(server, "full-a").Connect(by: small.Address);
        using var second = new RoomPlayer(server, "full-b").Connect(by: small.Address);
        using var third = new RoomPlayer(server, "full-c").Connect(by: small.Address);
        using var next = new RoomPlayer(server, "full-d");
        next.Client.Connect(new RoomConnection([small.Address], server.LogIn("full-d"), "1"));
        Wait.For(1, () => Poll(first, second, third, next));
        Assert.Equal(ClientState.Connecting, next.Client.State);
        first.Client.Dispose();
        Wait.Until(() => next.Client.IsReadyToJoin, next.Client.Poll, seconds: 3);
    }

    [Fact]
    public void Rooms_are_not_found_by_trying_names_and_asking_for_one_that_is_gone_is_no_crime()
    {
        using var host = new RoomPlayer(server, "names-a").Connect().Create("P_30");
        using var honest = new RoomPlayer(server, "names-b").Connect();
        using var guesser = new RoomPlayer(server, "names-c").Connect();
        for (var round = 0; round < 40; round++)
        {
            Ask(honest, "gone");
            Ask(guesser, $"P_{round}");
        }

        honest.Join("P_30");

        void Ask(RoomPlayer player, string name)
        {
            var before = player.Heard.Count;
            Assert.True(player.Client.JoinRoom(name));
            Wait.Until(() => player.Heard.Count > before, player.Client.Poll);
            Assert.Equal("no join NoSuchRoom", player.Heard[^1]);
        }
    }

    [Fact]
    public void A_player_whose_address_changes_plays_on()
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var traveller = new RoomPlayer(server, "address-a").Connect(by: network.Address).Create("address");
        using var other = new RoomPlayer(server, "address-b").Connect().Join("address");
        network.MoveClients();
        traveller.Client.RaiseEvent(1);
        other.Client.RaiseEvent(2);
        Wait.Until(() => other.Heard.Contains("event 1  from 1") && traveller.Heard.Contains("event 2  from 2"), () => Poll(traveller, other));
        Wait.For(6, () => Poll(traveller, other));
        Assert.Equal(2, other.Client.CurrentRoom!.PlayerCount);
    }

    [Fact]
    public void Who_listens_on_the_way_learns_no_private_word_and_speaks_for_nobody()
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var ann = new ChatPlayer(server, "wire-a").Connect(network.Address);
        using var bob = new ChatPlayer(server, "wire-b").Connect(network.Address);
        ann.Client.AddFriends(bob.Id);
        Wait.Until(() => ann.Heard.Contains($"status {bob.Id} 2 False "), Service);
        var overheard = 0;
        network.Eavesdropper = packet => overheard += packet.AsSpan().IndexOf("between us"u8) >= 0 ? 1 : 0;
        ann.Client.SendPrivate(bob.Id, "between us");
        Wait.Until(() => bob.Heard.Contains($"private {ann.Id} {bob.Id}:{ann.Id} between us"), Service);
        Assert.Equal(0, overheard);

        network.Eavesdropper = packet => packet[^1] ^= 1;
        ann.Client.SendPrivate(bob.Id, "later");
        Wait.For(0.5, Service);
        Assert.DoesNotContain(bob.Heard, text => text.Contains("later"));
        network.Eavesdropper = null;
        Wait.Until(() => bob.Heard.Contains($"private {ann.Id} {bob.Id}:{ann.Id} later"), Service);
        Assert.DoesNotContain(ann.Heard.Concat(bob.Heard), text => text.StartsWith("disconnected"));

        void Service()
        {
            ann.Client.Service();
            bob.Client.Service();
        }
    }

    [Fact]
    public void What_a_room_says_to_all_cannot_be_changed_on_the_way()
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var speaker = new RoomPlayer(server, "way-a").Connect().Create("way");
        using var listener = new RoomPlayer(server, "way-b").Connect(by: network.Address).Join("way");
        var changed = 0;
        network.Eavesdropper = packet =>
        {
            if (changed < 3 && packet.AsSpan().IndexOf("friend"u8) is >= 0 and var at)
            {
                "enemy!"u8.CopyTo(packet.AsSpan(at));
                changed++;
            }
        };
        speaker.Client.RaiseEvent(1, "friend");
        Wait.Until(() => listener.Heard.Contains("event 1 friend from 1"), () => Poll(speaker, listener));
        Assert.Equal(3, changed);
        Assert.Single(listener.Heard, text => text.StartsWith("event"));
    }

    private static void Poll(params RoomPlayer[] players)
    {
        foreach (var player in players)
            player.Client.Poll();
    }

    private sealed class CauseListener : IRoomTarget
    {
        public DisconnectCause Cause { get; private set; }

        void IRoomTarget.OnDisconnected(DisconnectCause cause) => Cause = cause;
    }
}
