using Sixfold.Online.Links;

namespace Sixfold.Online.Chat;

/// <summary>A user who is online, or whose connection broke only some seconds ago.</summary>
internal sealed class ChatUser(string id)
{
    public string Id { get; } = id;

    /// <summary>Null while the user's connection is broken.</summary>
    public HubPeer? Peer { get; set; }

    public long BrokenSince { get; set; }

    public ChatLetters Letters { get; } = new();

    public int Status { get; set; }

    public string? StatusMessage { get; set; }

    public HashSet<ChatChannel> Channels { get; } = [];

    /// <summary>Users whose status this user wants to know.</summary>
    public HashSet<string> Friends { get; } = [];
}
