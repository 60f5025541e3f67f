namespace Sixfold.Play;

/// <summary>How friends find each other and gather, by orders to their programs.</summary>
internal static class Party
{
    /// <summary>Gives an order to one's program, which has to obey, and brings its answer.</summary>
    public delegate string Order(string order);

    /// <summary>Waits for the lobby, and declines what it offers.</summary>
    public static void EnterLobby(Order game)
    {
        game("wait LobbyScreen 90");
        // Offers greet only who has played.
        game("sleep 2");
        while (game("is OfferClose").EndsWith("there", StringComparison.Ordinal))
        {
            game("click OfferClose");
            game("sleep 1");
        }
    }

    /// <summary>Brings a player into the party, as a new friend of its leader.</summary>
    public static void Invite(Order leader, Order player, string playerName)
    {
        leader("click FindPlayer");
        leader("wait SearchFriendDialog");
        leader($"type {playerName}");
        leader("key Enter");
        leader("wait FoundName");
        leader("click Ask");
        Accept(player);
        leader("click AlertDialog/Ok");
        leader("gone AlertDialog");
        leader("click SearchFriendDialog/Close");
        leader("gone SearchFriendDialog");

        // Members of the party stand above the other friends.
        leader("wait FriendRow");
        leader("sleep 1");
        leader("click FriendRow/Menu");
        leader("click FriendPopup/Invite");
        Accept(player);
        player("wait TeamLobbyScreen");
    }

    private static void Accept(Order game)
    {
        game("wait NotificationDialog/Positive");
        game("click NotificationDialog/Positive");
        game("gone NotificationDialog");
    }
}
