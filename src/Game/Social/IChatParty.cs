namespace Sixfold.Game.Social;

/// <summary>What the chat has to know of the player's party, by the service that keeps it.</summary>
internal interface IChatParty
{
    /// <summary>By which this program knows the party's chat; null without a party. On the server it is another channel, which anyone may enter.</summary>
    string? Channel { get; }

    /// <summary>What the server calls the party's chat. Only members hear this name.</summary>
    string? Talk { get; }

    /// <summary>For how many players this one speaks, as the party's owner passes on what all do. 0 for whoever isn't a member.</summary>
    int VoicesOf(string userId);
}
