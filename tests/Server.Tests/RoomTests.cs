using System.Numerics;
using Sixfold.Online;
using Sixfold.Online.Rooms;

namespace Sixfold.Server.Tests;

public sealed class RoomTests(PlainServer server) : IClassFixture<PlainServer>
{
    [Fact]
    public void Values_arrive_as_the_kinds_they_were_sent_as()
    {
        using var sender = new RoomPlayer(server, "values-a").Connect().Create("values");
        using var receiver = new RoomPlayer(server, "values-b").Connect().Join("values");
        object?[] sent =
        [
            1, -1f, true, false, "ü:", "", null, new[] { 1, 2 }, Array.Empty<int>(), new Dictionary<int, int> { [7] = -8 },
            new Vector3(1, 2, 3), new[] { Vector3.UnitX }, new object?[] { 1, new object?[] { 2, null }, new[] { 3 } },
        ];
        var view = sender.Client.Create("box", Vector3.Zero, Quaternion.Identity)!;

        sender.Client.Call(view, "Take", CallTarget.Others, sent);
        Wait.Until(() => receiver.Arguments.Count > 0, receiver.Client.Poll);

        Assert.Equal(sent, receiver.Arguments[0]);
        Assert.Equal(sent.Select(value => value?.GetType()), receiver.Arguments[0].Select(value => value?.GetType()));
        Assert.Throws<ArgumentException>(() => sender.Client.Call(view, "Take", CallTarget.Others, 1.0));
    }

    [Fact]
    public void Everything_of_one_sender_arrives_in_order_across_kinds_and_waits_while_the_queue_is_paused()
    {
        using var sender = new RoomPlayer(server, "order-a").Connect().Create("order");
        using var receiver = new RoomPlayer(server, "order-b").Connect().Join("order");
        receiver.Client.IsMessageQueueRunning = false;
        receiver.Heard.Clear();

        for (var round = 0; round < 15; round++)
        {
            sender.Client.SetRoomProperties(new Dictionary<string, object?> { ["TP"] = round });
            var view = sender.Client.Create("box", Vector3.Zero, Quaternion.Identity, round)!;
            sender.Client.Call(view, "Hit", CallTarget.All, round);
            sender.Client.RaiseEvent(7, round);
            sender.Client.Destroy(view);
        }

        Wait.For(0.5, receiver.Client.Poll);
        Assert.Empty(receiver.Heard);
        receiver.Client.IsMessageQueueRunning = true;
        Assert.Empty(receiver.Heard);
        Wait.Until(() => receiver.Heard.Count == 75, receiver.Client.Poll);
        Assert.Equal(
            Enumerable.Range(0, 15).SelectMany(round => new[] { $"room TP={round}", $"object box {round}", $"call Hit {round} from 1", $"event 7 {round} from 1", "returned" }),
            receiver.Heard);
    }

    [Fact]
    public void Own_writes_read_at_once_and_no_echo_brings_an_older_value_back()
    {
        using var master = new RoomPlayer(server, "writes-a").Connect().Create("writes", ("C4", 0));
        using var member = new RoomPlayer(server, "writes-b").Connect().Join("writes");
        var room = master.Client.CurrentRoom!;
        for (var points = 1; points <= 200; points++)
        {
            master.Client.SetRoomProperties(new Dictionary<string, object?> { ["TP"] = (room.Properties.GetValueOrDefault("TP") as int? ?? 0) + 1 });
            master.Client.Poll();
            Assert.Equal(points, room.Properties["TP"]);
        }

        Wait.Until(() => master.Heard.Contains("room TP=200") && member.Heard.Contains("room TP=200"), () => Poll(master, member));

        // Only the master writes for the room.
        member.Client.SetRoomProperties(new Dictionary<string, object?> { ["C4"] = 1 });
        member.Client.SetRoomProperties(new Dictionary<string, object?> { ["C2"] = new string('x', 5000) });
        Wait.Until(() => member.Heard.Contains("room C2="), () => Poll(master, member));
        master.Client.SetRoomProperties(new Dictionary<string, object?> { ["C3"] = new string('y', 5000) });
        Wait.Until(() => member.Client.CurrentRoom!.Properties.ContainsKey("C3"), () => Poll(master, member));
        Assert.Equal(0, room.Properties["C4"]);
        Assert.Equal(0, member.Client.CurrentRoom!.Properties["C4"]);
    }

    [Fact]
    public void A_late_joiner_gets_living_objects_with_their_data_but_only_once_his_level_is_there()
    {
        using var master = new RoomPlayer(server, "late-a").Connect().Create("late");
        var soldier = master.Client.Create("soldier", Vector3.One, Quaternion.Identity, "Ann", 5)!;
        var bot = master.Client.CreateRoomObject("bot", Vector3.One, Quaternion.Identity)!;
        master.Client.Destroy(master.Client.Create("dead", Vector3.One, Quaternion.Identity)!);

        using var late = new RoomPlayer(server, "late-b").Connect();
        late.Client.JoinRoom("late");
        Wait.Until(() => late.Client.State == ClientState.InRoom && master.Heard.Contains("entered 2"), () => Poll(master, late));
        master.Client.Call(soldier, "Hit", CallTarget.Others, 1);
        master.Client.RaiseEvent(1);
        Wait.Until(() => late.Heard.Contains("event 1  from 1"), late.Client.Poll);
        Assert.Empty(late.Items);

        late.Client.IsMessageQueueRunning = true;
        Wait.Until(() => late.Heard.Contains("call Hit 1 from 1"), late.Client.Poll);
        Assert.Equal(["object soldier Ann 5", "object bot ", "call Hit 1 from 1"], late.Heard.TakeLast(3));

        var lateBot = late.Client.FindView(bot.Id)!;
        Assert.False(lateBot.IsMine);
        Assert.Null(lateBot.Owner);
        Assert.Null(late.Client.CreateRoomObject("bot", Vector3.One, Quaternion.Identity));
        Assert.False(late.Client.Destroy(lateBot));
        Assert.Null(late.Client.Create("unknown", Vector3.One, Quaternion.Identity));
    }

    /// <summary>Each runs his own call at once. Which of them came first everywhere else, both tell alike.</summary>
    [Fact]
    public void Of_two_calls_that_cross_both_clients_know_which_passed_first()
    {
        using var one = new RoomPlayer(server, "cross-a").Connect().Create("cross");
        using var two = new RoomPlayer(server, "cross-b").Connect().Join("cross");
        RoomPlayer[] both = [one, two];
        var views = both.Select(player => player.Client.AddSceneView(5, new RoomPlayer.Item(player))).ToArray();
        for (var round = 1; round <= 20; round++)
        {
            var late = new bool[2];
            for (var i = 0; i < 2; i++)
            {
                var client = both[i].Client;
                client.Call(views[i], "Hit", CallTarget.All);
                var index = i;
                both[i].OnHeard = _ => late[index] = client.CallsPassed < client.CallsMade;
            }

            foreach (var player in both)
                player.Client.Flush();

            Wait.Until(() => both.All(player => player.Heard.Count(word => word.StartsWith("call Hit", StringComparison.Ordinal)) == 2 * round), () => Poll(both));
            Assert.NotEqual(late[0], late[1]);
            Wait.Until(() => both.All(player => player.Client.CallsPassed == round), () => Poll(both));
            Assert.All(both, player => Assert.Equal(round, player.Client.CallsMade));
        }
    }

    [Fact]
    public void Calls_reach_exactly_their_targets()
    {
        using var one = new RoomPlayer(server, "targets-a").Connect().Create("targets");
        using var two = new RoomPlayer(server, "targets-b").Connect().Join("targets");
        using var three = new RoomPlayer(server, "targets-c").Connect().Join("targets");
        RoomPlayer[] all = [one, two, three];
        Wait.Until(() => two.Client.CurrentRoom!.PlayerCount == 3, two.Client.Poll);
        var views = all.Select(player => player.Client.AddSceneView(5, new RoomPlayer.Item(player))).ToArray();
        Assert.Equal([true, false, false], views.Select(view => view.IsMine));

        two.Client.Call(views[1], "All", CallTarget.All);
        Assert.Equal("call All  from 2", two.Heard[^1]);
        two.Client.Call(views[1], "Others", CallTarget.Others);
        two.Client.Call(views[1], "Master", CallTarget.Master);
        two.Client.Call(views[1], "Three", two.Client.CurrentRoom!.Players[2]);
        two.Client.Call(views[1], "Me", two.Client.LocalPlayer);
        Assert.DoesNotContain("call Me  from 2", two.Heard);

        // What a room says comes to all in one order: after these two words nothing else is underway.
        two.Client.RaiseEvent(1);
        Wait.Until(() => one.Heard.Contains("event 1  from 2"), () => Poll(all));
        one.Client.RaiseEvent(2);
        Wait.Until(() => two.Heard.Contains("event 2  from 1") && three.Heard.Contains("event 2  from 1"), () => Poll(all));

        Assert.Equal([["All", "Others", "Master"], ["All", "Me"], ["All", "Others", "Three"]],
            all.Select(player => player.Heard.Where(text => text.StartsWith("call")).Select(text => text.Split(' ')[1]).ToArray()).ToArray());
    }

    [Fact]
    public void Searches_find_only_rooms_that_match_and_can_be_joined()
    {
        using var full = new RoomPlayer(server, "search-a").Connect();
        full.Client.CreateRoom(new RoomOptions { Properties = Mode(3), LobbyProperties = ["C1"], MaxPlayers = 1 });
        Wait.Until(() => full.Client.State == ClientState.InRoom, full.Client.Poll);
        using var hidden = new RoomPlayer(server, "search-b").Connect().Create("hidden", ("C1", 3));
        hidden.Client.SetRoomVisible(false);
        hidden.Client.SetRoomProperties(new Dictionary<string, object?> { ["hidden"] = true });
        using var other = new RoomPlayer(server, "search-c").Connect().Create("other", ("C1", 4), ("C3", "it's"), ("C6", 0f));
        using var seeker = new RoomPlayer(server, "search-d").Connect();
        using var stranger = new RoomPlayer(server, "search-e").Connect(version: "2");
        Wait.Until(() => hidden.Heard.Contains("room hidden=True"), hidden.Client.Poll);

        Assert.Equal("no match NoMatch", Search("C1 = 3"));
        Assert.Equal("no match NoMatch", Search("C1 = 4 and C6 = 1"));
        Assert.Equal("no match NoMatch", Search("C1 = 4 and C3 <> 'it''s'"));
        Assert.Equal("no match NoMatch", Search("C1 in (1, 40) and C6 = 0"));
        Assert.Equal("no match BadRequest", Search("C1 = 4; DROP"));
        Assert.Equal("no match BadRequest", Search("C1 in (4"));
        stranger.Client.JoinRoom("other");
        Wait.Until(() => stranger.Heard.Contains("no join NoSuchRoom"), stranger.Client.Poll);
        Assert.Equal("joined", Search("C1 in (1, 4) and C3 = 'it''s' and C3 in ('x', 'it''s') and C6 = 0 and C1 <> 3"));
        Assert.False(seeker.Client.JoinRandomRoom());

        string Search(string filter)
        {
            var before = seeker.Heard.Count;
            Assert.True(seeker.Client.JoinRandomRoom(filter));
            Wait.Until(() => seeker.Heard.Count > before, seeker.Client.Poll);
            return seeker.Heard[^1];
        }
    }

    [Fact]
    public void Players_who_search_in_the_same_moment_meet()
    {
        var seekers = Enumerable.Range(0, 7).Select(number => new RoomPlayer(server, $"moment-{number}").Connect("moment")).ToArray();
        foreach (var seeker in seekers)
        {
            seeker.OnHeard = text =>
            {
                if (text == "no match NoMatch")
                    seeker.Client.CreateRoom(new RoomOptions { Properties = Mode(1), LobbyProperties = ["C1"] });
            };
            seeker.Client.JoinRandomRoom("C1 = 1", maxPlayers: 6);
            seeker.Client.Flush();
        }

        Thread.Sleep(100);
        Wait.Until(() => seekers.All(seeker => seeker.Client.State == ClientState.InRoom), () => Poll(seekers));
        Assert.Equal([6, 1], seekers.GroupBy(seeker => seeker.Client.CurrentRoom!.Name).Select(room => room.Count()).OrderDescending());

        // A player who searches for one kind of room and then creates another gets the created one.
        seekers[0].Client.Disconnect();
        Wait.Until(() => seekers[0].Client.State == ClientState.Disconnected, () => Poll(seekers));
        seekers[0].OnHeard = null;
        seekers[0].Connect("moment").Client.JoinRandomRoom("C1 = 2");
        Wait.Until(() => seekers[0].Client.IsReadyToJoin, seekers[0].Client.Poll);
        seekers[0].Client.CreateRoom(new RoomOptions { Properties = Mode(1), LobbyProperties = ["C1"] });
        Wait.Until(() => seekers[0].Client.State == ClientState.InRoom, seekers[0].Client.Poll);
        Assert.Equal(1, seekers[0].Client.CurrentRoom!.PlayerCount);
        foreach (var seeker in seekers)
            seeker.Dispose();
    }

    [Fact]
    public void Calls_for_a_scene_to_come_keep_their_order_through_a_pause()
    {
        using var caller = new RoomPlayer(server, "scene-a").Connect().Create("scene");
        using var late = new RoomPlayer(server, "scene-b").Connect().Join("scene");
        var view = caller.Client.AddSceneView(3, new RoomPlayer.Item(caller));
        caller.Client.Call(view, "First", CallTarget.Others);
        caller.Client.RaiseEvent(1);
        Wait.Until(() => late.Heard.Contains("event 1  from 1"), late.Client.Poll);
        late.Client.IsMessageQueueRunning = false;
        caller.Client.Call(view, "Second", CallTarget.Others);
        caller.Client.Flush();
        Wait.For(0.2, late.Client.Poll);
        late.Client.AddSceneView(3, new RoomPlayer.Item(late));
        late.Client.IsMessageQueueRunning = true;
        Wait.Until(() => late.Heard[^1].StartsWith("call Second"), late.Client.Poll);
        Assert.StartsWith("call First", late.Heard[^2]);
    }

    [Fact]
    public void A_player_is_who_the_server_knows_him_to_be()
    {
        using var honest = new RoomPlayer(server, "who-a").Connect().Create("who");
        using var liar = new RoomPlayer(server, "who-b");
        liar.Client.SetPlayerProperties(new Dictionary<string, object?> { ["PLFB"] = honest.Client.LocalPlayer.UserId, ["NN"] = "Ann" });
        liar.Connect().Join("who");
        Wait.Until(() => honest.Heard.Contains("entered 2"), honest.Client.Poll);

        var seen = honest.Client.CurrentRoom!.Players[1];
        Assert.Equal(liar.Client.LocalPlayer.UserId, seen.UserId);
        Assert.Equal(seen.UserId, seen.Properties["PLFB"]);
        Assert.Equal("Ann", seen.Properties["NN"]);

        liar.Client.SetPlayerProperties(new Dictionary<string, object?> { ["PLFB"] = null, ["NN"] = "Bea" });
        Wait.Until(() => seen.Properties["NN"] is "Bea", honest.Client.Poll);
        Assert.Equal(seen.UserId, seen.Properties["PLFB"]);

        liar.Client.RaiseEvent(100);
        liar.Client.RaiseEvent(99);
        Wait.Until(() => honest.Heard.Contains("event 99  from 2"), honest.Client.Poll);
        Assert.DoesNotContain("event 100  from 2", honest.Heard);
    }

    [Fact]
    public void Leaving_takes_own_objects_along_and_reports_in_order()
    {
        using var leaver = new RoomPlayer(server, "leave-a").Connect().Create("leave");
        using var heir = new RoomPlayer(server, "leave-b").Connect().Join("leave");
        leaver.Client.Create("soldier", Vector3.Zero, Quaternion.Identity);
        var bot = leaver.Client.CreateRoomObject("bot", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => heir.Items.Count == 2, heir.Client.Poll);
        heir.Heard.Clear();

        leaver.Client.SetRoomProperties(new Dictionary<string, object?> { ["last"] = 1, ["TM1"] = 0 });
        leaver.Client.Disconnect();
        Assert.False(leaver.Client.IsConnected);
        Assert.DoesNotContain("left", leaver.Heard);
        leaver.Client.Connect(new RoomConnection([server.Server.Address], server.LogIn("leave-a"), "1"));
        leaver.Client.Poll();
        Assert.Equal(["returned", "returned", "left", "disconnected Requested"], leaver.Heard.TakeLast(4));
        Wait.Until(() => leaver.Client.IsReadyToJoin, leaver.Client.Poll);

        Wait.Until(() => heir.Heard.Contains("master 2"), heir.Client.Poll);
        Assert.Equal(["room last=1 TM1=0", "returned", "gone 1, master 2", "master 2"], heir.Heard);
        Assert.True(heir.Client.FindView(bot.Id)!.IsMine);
        leaver.Join("leave");
        Assert.Equal(3, leaver.Client.LocalPlayer.ActorNumber);
        // His old team is forgotten, or those who come and go would fill the room.
        Assert.Equal(["last"], leaver.Client.CurrentRoom!.Properties.Keys);
    }

    [Fact]
    public async Task Regions_are_kept_apart_and_a_shared_key_opens_both()
    {
        var folder = Directory.CreateDirectory(Path.Combine(server.Folder, "eu")).FullName;
        File.Copy(Path.Combine(server.Folder, "server.key"), Path.Combine(folder, "server.key"));
        await using var second = await GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0, Region = "eu" });
        var credentials = server.LogIn("region-a");
        ServerAddress[] named = [server.Server.Address, second.Address];
        ServerAddress[] unnamed = [.. named.Select(address => address with { Region = "" })];

        Assert.Equal("eu", Connect(named, "eu"));
        Assert.Equal("eu", Connect(unnamed, "eu"));
        Assert.Contains(Connect(named, ""), new[] { "local", "eu" });
        Assert.Equal("", Connect([server.Server.Address], "eu"));

        string Connect(ServerAddress[] servers, string region)
        {
            using var client = new RoomClient();
            client.Connect(new RoomConnection(servers, credentials, "1", region));
            Wait.Until(() => client.State != ClientState.Connecting, client.Poll);
            return client.Region;
        }
    }

    private static Dictionary<string, object?> Mode(int mode) => new() { ["C1"] = mode };

    private static void Poll(params RoomPlayer[] players)
    {
        foreach (var player in players)
            player.Client.Poll();
    }
}
