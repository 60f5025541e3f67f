namespace Sixfold.Play;

/// <summary>Two players with a program each, on the server of the one who started first.</summary>
[Collection(nameof(Alone))]
public sealed class FriendsTests : IDisposable
{
    private const string Line = "<b>10:30</b> at the windmill?";

    private readonly Player rook = new(), wren = new();

    [Fact]
    public void Two_get_to_know_each_other_talk_and_play_together_whatever_ends_meanwhile()
    {
        rook.SkipLessons();
        wren.SkipLessons();
        var (first, second) = (Enter(rook), Enter(wren));
        var (firstName, secondName) = (first.Do("read Profile/OwnName"), second.Do("read Profile/OwnName"));

        // Found by name, asked, and agreed to.
        Open(first, "FriendsButton");
        Hands.Click(first, "FindPlayer");
        first.Wait("SearchFriendDialog");
        // Each name can be written over the one that led nowhere, and each answer is seen.
        Hands.Write(first, "Nobody7");
        first.Wait("NotFound");
        Hands.Write(first, firstName);
        first.Do("gone NotFound");
        Hands.Write(first, secondName);
        first.Wait("Found");
        first.Shoot("friends-found");
        // His window still has the keyboard.
        Hands.Press("Return");
        Thread.Sleep(100);
        Hands.Release("Return");
        first.Wait("AlertDialog");
        Hands.Click(first, "AlertDialog/Ok");
        first.Do("gone AlertDialog");
        Hands.Click(first, "SearchFriendDialog/Close");
        Open(second, "FriendsButton");
        Hands.Click(second, "RequestsTab/Press");
        second.Wait("FriendRow");
        Assert.Equal(firstName, second.Do("read FriendRow/Name"));
        Hands.Click(second, "FriendRow/Confirm");
        second.Wait("AlertDialog");
        Hands.Click(second, "AlertDialog/Positive");
        Hands.Click(second, "FriendsTab/Press");
        Await(second, "Online");
        Await(first, "Online");
        second.Shoot("friends");

        // What one writes stands there for the other as it was typed.
        Hands.Click(first, "CloseProfile");
        Open(first, "ChatButton");
        Hands.Click(first, "Write");
        Hands.Write(first, Line);
        first.Wait("WorldLine");
        Hands.Click(second, "CloseProfile");
        Open(second, "ChatButton");
        second.Wait("WorldLine");
        second.Shoot("friends-chat");
        Assert.Equal((firstName, Line), (second.Do("read WorldLine/Name"), second.Do("read WorldLine/Words")));
        Hands.Click(second, "CloseChat");
        Open(second, "FriendsButton");

        // The program with the server for both is killed. The other one starts a server, and the first player finds the way back.
        first.Kill();
        second.Seconds();
        Await(second, "Offline");
        Assert.InRange(second.Seconds(), 0, 15);
        first = Enter(rook);
        Await(second, "Online");

        // Both lists have outlived the end of both programs.
        first.Quit();
        second.Quit();
        (first, second) = (Enter(rook), Enter(wren));
        Open(second, "FriendsButton");
        Await(second, "Online");

        // A player who is away is told at the next start that a friend called.
        second.Quit();
        Open(first, "FriendsButton");
        Await(first, "Offline");
        Hands.Click(first, "FriendRow/Menu");
        first.Wait("FriendPopup");
        Hands.Click(first, "FriendPopup/Call");
        first.Do("sleep 1");
        second = wren.Start("--port", $"{rook.Port}");
        second.Wait("NotificationDialog");
        Assert.Equal((firstName, "wanted to play with you while you were away"), (second.Do("read NotificationDialog/Title"), second.Do("read NotificationDialog/Body")));
        second.Do("gone LoadingLogo 60");
        second.Shoot("friends-missed");
        Hands.Click(first, "CloseProfile");
        Settle(second);
        Open(second, "FriendsButton");
        Await(second, "Online");

        // Into the other one's match, which is only about to begin.
        Hands.Click(first, "Play");
        first.Wait("Taken");
        first.Do("hurry");
        Await(second, "In a match");
        Hands.Click(second, "FriendRow/Menu");
        second.Wait("FriendPopup");
        Hands.Click(second, "FriendPopup/Play");
        second.Wait("AmmoContent", 90);
        second.Shoot("friends-match");
        Assert.Equal(first.Do("scene"), second.Do("scene"));
        second.Quit();
        first.Quit();
    }

    public void Dispose()
    {
        rook.Dispose();
        wren.Dispose();
    }

    private PlayedGame Enter(Player player)
    {
        var game = player.Start("--port", $"{rook.Port}");
        Assert.Equal("Lobby", game.FinishBoot());
        Settle(game);
        return game;
    }

    /// <summary>Nothing lies over the lobby any more.</summary>
    private static void Settle(PlayedGame game)
    {
        game.Wait("FriendsButton");
        for (var end = DateTime.UtcNow.AddSeconds(4 * game.Slowness()); DateTime.UtcNow < end; Thread.Sleep(200))
        {
            if (game.IsThere("OfferClose"))
                Hands.Click(game, "OfferClose");
        }
    }

    /// <summary>Nobody aims at what still slides.</summary>
    private static void Open(PlayedGame game, string button)
    {
        game.Wait(button);
        Hands.Click(game, button);
        game.Do("sleep 0.6");
    }

    private static void Await(PlayedGame game, string status)
    {
        for (var end = DateTime.UtcNow.AddSeconds(60); !game.IsThere("FriendRow") || game.Do("read FriendRow/Status") != status; Thread.Sleep(100))
            game.Demand(end, $"The friend isn't \"{status}\".");
    }
}
