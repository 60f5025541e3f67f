using System.Net;
using System.Net.Sockets;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Tests;

/// <summary>What anybody on the network could do to the server and its players without an account.</summary>
public sealed class StrangerTests(TestServer server) : IClassFixture<TestServer>
{
    [Fact]
    public void Nothing_a_server_may_answer_makes_another_server_answer()
    {
        using var other = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var place = new IPEndPoint(IPAddress.Loopback, server.Server.Address.Port);
        other.Send([9, .. new byte[UdpLink.ProbeSize]], place);
        var region = Hear(other, 5000)!;
        Assert.True(region.Length <= UdpLink.ProbeSize);
        foreach (var packet in new[] { [9, 1], [15, 1], [15, 0], [15], region })
        {
            other.Send(packet, place);
            Assert.Null(Hear(other, 200));
        }
    }

    [Fact]
    public void A_knock_in_anothers_name_brings_him_no_more_than_it_cost()
    {
        using var victim = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var knock = Knock();
        victim.Send(knock, new IPEndPoint(IPAddress.Loopback, server.Server.Address.Port));
        var answer = Hear(victim, 5000);
        Assert.Equal(UdpLink.KnockAgain, answer![9]);
        Assert.True(answer.Length <= knock.Length);
        Assert.Null(Hear(victim, 1500));
    }

    /// <summary>Left to the system, a client at 127.0.0.1 is answered from there.</summary>
    [Fact]
    public async Task An_open_server_answers_from_the_address_that_it_was_asked_at()
    {
        var folder = Directory.CreateTempSubdirectory("sixfold-open-");
        await using (var open = await GameServer.Start(new GameServerOptions { DataFolder = folder.FullName, Port = 0, BackendPort = 0, IsOpenToOthers = true }))
        {
            using var client = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0)) { Client = { ReceiveTimeout = 5000 } };
            foreach (var address in OwnAddresses.FindReachable().Where(static address => address.AddressFamily == AddressFamily.InterNetwork))
            {
                foreach (var question in new[] { Knock(), [9, .. new byte[UdpLink.ProbeSize]] })
                {
                    client.Send(question, new IPEndPoint(address, open.Address.Port));
                    var answerer = new IPEndPoint(IPAddress.Any, 0);
                    client.Receive(ref answerer);
                    Assert.Equal(address, answerer.Address);
                }
            }
        }

        folder.Delete(recursive: true);
    }

    [Fact]
    public void Nobody_elsewhere_ends_a_players_connection()
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var player = new RoomPlayer(server, "forged-a").Connect(by: network.Address).Create("forged");
        using var other = new RoomPlayer(server, "forged-b").Connect(by: network.Address).Join("forged");
        for (var time = 0; time < 10; time++)
        {
            network.Forge([15, 1]);
            network.Forge([9, 1]);
            network.Forge(Knock());
            Wait.For(0.05, Poll);
        }

        player.Client.RaiseEvent(1);
        Wait.Until(() => other.Heard.Contains("event 1  from 1"), Poll);
        Assert.DoesNotContain(player.Heard.Concat(other.Heard), text => text.StartsWith("disconnected") || text.StartsWith("gone"));

        void Poll()
        {
            player.Client.Poll();
            other.Client.Poll();
        }
    }

    [Theory]
    [InlineData("anything")]
    [InlineData("the next messages")]
    public void Nobody_elsewhere_speaks_in_a_players_name(string what)
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var player = new RoomPlayer(server, $"named-a {what}").Connect(by: network.Address).Create($"named {what}");
        using var other = new RoomPlayer(server, $"named-b {what}").Connect(by: network.Address).Join($"named {what}");

        // These bits number the connections between two places.
        var connection = 0;
        network.Eavesdropper = packet => connection = packet[0] & 0x60;
        for (byte round = 0; round < 100; round++)
        {
            // The second is a reliable message, by its number one that the player or the server is about to send.
            for (var i = 0; i < 200; i++)
                network.Forge(what == "anything" ? [(byte)connection, round] : [(byte)(connection | 1), (byte)(round + i / 4), 0, 2, 1, 2, 3]);

            player.Client.RaiseEvent(round);
            Wait.For(0.005, Poll);
        }

        Wait.Until(() => other.Heard.Count(text => text.StartsWith("event")) == 100, Poll);
        Assert.DoesNotContain(player.Heard.Concat(other.Heard), text => text.StartsWith("disconnected") || text.StartsWith("gone"));

        void Poll()
        {
            player.Client.Poll();
            other.Client.Poll();
        }
    }

    [Theory]
    [InlineData("", 27)]
    [InlineData("--one-address", 30)]
    public async Task One_address_does_not_fill_the_server_unless_all_players_have_it(string option, int places)
    {
        var folder = Path.Combine(server.Folder, $"crowded{option}");
        var options = StartOptions.Read(option.Split(' ', StringSplitOptions.RemoveEmptyEntries)) with { DataFolder = folder, Port = 0, MaxPlayers = 10 };
        await using var small = await GameServer.Start(options);
        var key = File.ReadAllBytes(Path.Combine(folder, "server.key"));
        var greedy = Enumerable.Range(0, 60).Select(number => Make($"greedy{number}", "127.0.0.1")).ToArray();
        Wait.Until(() => greedy.All(one => one.ActorNumber > 0 || one.Fault is not null), () => Step(greedy));
        Assert.Equal(places, greedy.Count(one => one.ActorNumber > 0));

        var honest = Make("honest", "127.0.0.2");
        Wait.Until(() => honest.ActorNumber > 0 || (places == 30 && honest.Fault is not null), () => Step([honest, .. greedy]));
        foreach (var one in greedy.Append(honest))
            one.Kill();

        CrowdMember Make(string name, string from) => new(small.Address.Port, key, name, name, 1, from);

        static void Step(CrowdMember[] members)
        {
            foreach (var one in members)
                one.Step(0, speaks: false);
        }
    }

    /// <summary>The first packet of a connection.</summary>
    private static byte[] Knock()
    {
        var hello = new WireWriter();
        new Hello(OnlineService.Rooms, "A", DateTimeOffset.UtcNow.AddDays(1).ToUnixTimeSeconds(), "", "", [], []).Redraw().Write(hello);
        return [6, 13, 0, 0, 0, .. BitConverter.GetBytes(DateTime.UtcNow.Ticks), 0, 0, 0, 0, 16, .. new byte[16], .. hello.Written];
    }

    private static byte[]? Hear(UdpClient client, int patience)
    {
        client.Client.ReceiveTimeout = patience;
        IPEndPoint? from = null;
        try
        {
            return client.Receive(ref from);
        }
        catch (SocketException error) when (error.SocketErrorCode is SocketError.TimedOut)
        {
            return null;
        }
    }
}
