using Sixfold.Online;
using Sixfold.Online.Chat;

namespace Sixfold.Server.Tests;

public sealed class ChatTests(TalkativeServer server) : IClassFixture<TalkativeServer>
{
    [Fact]
    public void A_channel_gives_its_history_once_then_the_same_lines_in_the_same_order_to_all()
    {
        using var first = new ChatPlayer(server, "chat-a");
        first.Client.Subscribe("main", 50);
        first.Connect();
        Assert.False(first.Client.Publish("elsewhere", "x"));
        Wait.Until(() => first.Client.CanChatInChannel("main"), first.Client.Service);
        for (var line = 0; line < 60; line++)
            Assert.True(first.Client.Publish("main", $"1:{line}"));

        Wait.Until(() => first.Lines("main").Count == 60, first.Client.Service);
        using var second = new ChatPlayer(server, "chat-b").Connect();
        second.Client.Subscribe("main", 50);
        Wait.Until(() => second.Lines("main").Count == 50 && second.Client.CanChatInChannel("main"), second.Client.Service);
        Assert.Equal(first.Lines("main").TakeLast(50), second.Lines("main"));

        for (var line = 0; line < 40; line++)
        {
            first.Client.Publish("main", $"first {line}");
            second.Client.Publish("main", new string('ü', 900 + line));
        }

        Wait.Until(() => first.Lines("main").Count == 140 && second.Lines("main").Count == 130, () => Service(first, second));
        Assert.Equal(first.Lines("main").TakeLast(80), second.Lines("main").TakeLast(80));
    }

    [Fact]
    public void A_broken_connection_comes_back_without_a_line_missed_or_said_twice_and_nobody_sees_the_user_go_until_he_stays_away()
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var stable = new ChatPlayer(server, "broken-a").Connect();
        using var broken = new ChatPlayer(server, "broken-b").Connect(network.Address);
        stable.Client.Subscribe("party", 25);
        broken.Client.Subscribe("party", 25);
        Wait.Until(() => stable.Client.CanChatInChannel("party") && broken.Client.CanChatInChannel("party"), () => Service(stable, broken));
        stable.Client.Publish("party", "before");
        Wait.Until(() => broken.Lines("party").Count == 1, () => Service(stable, broken));

        network.IsCut = true;
        stable.Client.Publish("party", "meanwhile");
        Wait.Until(() => broken.Heard.Contains("disconnected Lost"), () => Service(stable, broken));
        network.IsCut = false;
        broken.Connect(network.Address);
        stable.Client.Publish("party", "after");
        Wait.Until(() => broken.Lines("party").Count == 3, () => Service(stable, broken));
        Assert.Equal([$"{stable.Id} before", $"{stable.Id} meanwhile", $"{stable.Id} after"], broken.Lines("party"));
        Assert.DoesNotContain(stable.Heard, text => text.StartsWith("unsubscribed") || text.StartsWith("lost"));

        network.IsCut = true;
        Wait.Until(() => stable.Heard.Contains($"lost party {broken.Id}"), stable.Client.Service);
    }

    [Fact]
    public void Friends_see_each_other_come_change_and_go()
    {
        using var watcher = new ChatPlayer(server, "friends-a").Connect();
        var friend = new ChatPlayer(server, "friends-b");
        watcher.Client.AddFriends(friend.Id, "NOBODY");
        Wait.Until(() => watcher.Heard.Count(text => text.StartsWith("status")) == 2, watcher.Client.Service);
        friend.Connect();
        friend.Client.SetOnlineStatus(6, "0:1:");
        friend.Client.SetOnlineStatus(5);
        friend.Client.Subscribe("party");
        watcher.Client.Subscribe("party");
        Wait.Until(() => watcher.Heard.Contains($"status {friend.Id} 5 False "), () => Service(watcher, friend));
        Wait.Until(() => watcher.Client.CanChatInChannel("party") && friend.Client.CanChatInChannel("party"), () => Service(watcher, friend));
        friend.Dispose();
        Wait.Until(() => watcher.Heard.Contains($"unsubscribed party {friend.Id}") && watcher.Heard[^1].StartsWith("status"), watcher.Client.Service);

        Assert.Equal(
            [$"status {friend.Id} 0 False ", "status NOBODY 0 False ", $"status {friend.Id} 2 False ", $"status {friend.Id} 6 True 0:1:", $"status {friend.Id} 5 False ", $"status {friend.Id} 0 False "],
            watcher.Heard.Where(text => text.StartsWith("status")));
    }

    [Fact]
    public void Private_lines_reach_one_user_and_echo_to_the_sender_who_is_stamped_by_the_server()
    {
        using var one = new ChatPlayer(server, "private-a").Connect();
        using var two = new ChatPlayer(server, "private-b").Connect();
        using var three = new ChatPlayer(server, "private-c").Connect();
        var party = new string('A', 30_000);
        one.Client.SendPrivate(two.Id, party);
        Wait.Until(() => one.Heard.Count > 1 && two.Heard.Count > 1, () => Service(one, two, three));
        Assert.Equal($"private {one.Id} {one.Id}:{two.Id} {party}", one.Heard[^1]);
        Assert.Equal($"private {one.Id} {two.Id}:{one.Id} {party}", two.Heard[^1]);
        Assert.DoesNotContain(three.Heard, text => text.StartsWith("private"));
    }

    [Fact]
    public void A_channel_full_of_long_lines_still_takes_newcomers()
    {
        using var talker = new ChatPlayer(server, "long-a").Connect();
        talker.Client.Subscribe("long");
        Wait.Until(() => talker.Client.CanChatInChannel("long"), talker.Client.Service);
        for (var line = 0; line < 100; line++)
            talker.Client.Publish("long", new string('語', ChatClient.MaxLineLength));

        Wait.Until(() => talker.Lines("long").Count == 100, talker.Client.Service);
        using var newcomer = new ChatPlayer(server, "long-b").Connect();
        newcomer.Client.Subscribe("long", 100);
        Wait.Until(() => newcomer.Lines("long").Count == 100, newcomer.Client.Service);
        Assert.Equal(talker.Lines("long")[^1], newcomer.Lines("long")[^1]);
        Assert.True(newcomer.Client.CanChatInChannel("long"));
    }

    [Fact]
    public void Private_lines_said_while_the_others_connection_is_broken_arrive_once_it_is_back()
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var talker = new ChatPlayer(server, "letters-a").Connect();
        using var broken = new ChatPlayer(server, "letters-b").Connect(network.Address);
        for (var line = 0; line < 30; line++)
        {
            network.IsCut = line is >= 10 and <= 20;
            if (line == 20)
            {
                Wait.Until(() => broken.Heard.Contains("disconnected Lost"), () => Service(talker, broken));
                network.IsCut = false;
                broken.Connect(network.Address);
            }

            talker.Client.SendPrivate(broken.Id, $"{line}");
            Wait.Until(() => talker.Heard.Count == line + 2, () => Service(talker, broken));
        }

        Wait.Until(() => broken.Heard[^1].EndsWith(" 29"), () => Service(talker, broken));
        Assert.Equal(Enumerable.Range(0, 30).Select(line => $"{line}"), broken.Heard.Where(text => text.StartsWith("private")).Select(text => text.Split(' ')[^1]));
    }

    [Fact]
    public void Who_left_a_channel_during_a_break_is_told_of_afterwards()
    {
        using var away = new ChatPlayer(server, "missing-a").Connect();
        using var stays = new ChatPlayer(server, "missing-b").Connect();
        using var leaves = new ChatPlayer(server, "missing-c").Connect();
        foreach (var player in new[] { stays, leaves, away })
        {
            player.Client.Subscribe("gone", 25);
            Wait.Until(() => player.Client.CanChatInChannel("gone"), player.Client.Service);
        }

        away.Client.Disconnect();
        Wait.Until(() => stays.Heard.Contains($"unsubscribed gone {away.Id}"), () => Service(stays, away));
        leaves.Dispose();
        Wait.Until(() => stays.Heard.Contains($"unsubscribed gone {leaves.Id}"), stays.Client.Service);
        away.Connect();
        Wait.Until(() => away.Heard.Any(text => text.StartsWith("lost")), away.Client.Service, seconds: 15);
        Assert.Equal([$"lost gone {leaves.Id}"], away.Heard.Where(text => text.StartsWith("lost")));
    }

    /// <summary>Otherwise he would answer others for a while as if nothing had happened.</summary>
    [Fact]
    public void Who_comes_back_before_he_is_missed_hears_at_once_who_has_gone_meanwhile()
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var leaves = new ChatPlayer(server, "meanwhile-a").Connect();
        using var broken = new ChatPlayer(server, "meanwhile-b").Connect(network.Address);
        foreach (var player in new[] { leaves, broken })
        {
            player.Client.Subscribe("kept", 25);
            Wait.Until(() => player.Client.CanChatInChannel("kept"), player.Client.Service);
        }

        network.IsCut = true;
        leaves.Dispose();
        Wait.Until(() => broken.Heard.Contains("disconnected Lost"), broken.Client.Service);
        network.IsCut = false;
        broken.Connect(network.Address);
        Wait.Until(() => broken.Client.CanChatInChannel("kept"), broken.Client.Service);
        Assert.Contains($"lost kept {leaves.Id}", broken.Heard);
    }

    [Fact]
    public void A_new_login_takes_the_old_ones_place_without_anybody_seeing_the_user_go()
    {
        using var watcher = new ChatPlayer(server, "again-a").Connect();
        using var user = new ChatPlayer(server, "again-b").Connect();
        watcher.Client.AddFriends(user.Id);
        foreach (var player in new[] { watcher, user })
        {
            player.Client.Subscribe("again");
            Wait.Until(() => player.Client.CanChatInChannel("again"), player.Client.Service);
        }

        // Tokens of one second are the same.
        Wait.Until(() => server.LogIn("again-b") is var login && login != user.Credentials && (user.Credentials = login) == login, () => Thread.Sleep(100));
        user.Client.Connect(server.Server.Address, user.Credentials, "1", 2);
        for (var line = 0; line < 3; line++)
        {
            watcher.Client.SendPrivate(user.Id, $"{line}");
            Wait.For(0.1, watcher.Client.Service);
        }

        Wait.Until(() => user.Client.CanChatInChannel("again"), user.Client.Service);
        user.Client.Publish("again", "still here");
        Wait.Until(() => watcher.Lines("again").Count == 1, () => Service(watcher, user));
        Wait.For(0.5, () => Service(watcher, user));
        Assert.DoesNotContain(watcher.Heard, text => text.StartsWith("unsubscribed") || text.StartsWith("lost") || text.StartsWith($"status {user.Id} 0"));
        Assert.Equal(2, user.Heard.Count(text => text == "connected"));
        Assert.Equal(["0", "1", "2"], user.Heard.Where(text => text.StartsWith("private")).Select(text => text.Split(' ')[^1]));
    }

    [Fact]
    public void What_the_server_would_cut_a_client_off_for_never_leaves_it()
    {
        using var user = new ChatPlayer(server, "guarded-a").Connect();
        Assert.False(user.Client.Subscribe(new string('x', ChatClient.MaxChannelName + 1)));
        Assert.False(user.Client.Subscribe(""));
        user.Client.AddFriends(new string('x', ChatClient.MaxUserId + 1));
        Assert.Throws<ArgumentException>(() => user.Client.SetOnlineStatus(2, new string('x', ChatClient.MaxStatusMessage + 1)));
        user.Client.Subscribe("guarded");
        Wait.Until(() => user.Client.CanChatInChannel("guarded"), user.Client.Service);
        Assert.False(user.Client.Publish("guarded", new string('x', ChatClient.MaxLineLength + 1)));
        // Other players could make this one answer as often.
        for (var answer = 0; answer < 1500; answer++)
            user.Client.SendPrivate("NOBODY", "no");
        Assert.True(user.Client.Publish("guarded", new string('x', ChatClient.MaxLineLength)));
        Wait.Until(() => user.Lines("guarded").Count == 1, user.Client.Service);
    }

    [Fact]
    public void A_handler_may_connect_again_at_every_disconnect()
    {
        using var lonely = new ChatPlayer(server, "lonely-a");
        var nowhere = new ServerAddress("no.such.host.invalid");
        lonely.OnHeard = text =>
        {
            if (text.StartsWith("disconnected"))
                lonely.Client.Connect(nowhere, new Credentials("A", lonely.Credentials.Token), "1", 2);
        };
        lonely.Client.Connect(nowhere, new Credentials("A", lonely.Credentials.Token), "1", 2);
        Wait.Until(() => lonely.Heard.Count(text => text == "disconnected Unreachable") == 2, lonely.Client.Service);
    }

    private static void Service(params ChatPlayer[] players)
    {
        foreach (var player in players)
            player.Client.Service();
    }
}
