using Sixfold.Online.Links;

namespace Sixfold.Online.Chat;

/// <summary>A user as the server knows him while he is online, and for some seconds after his connection broke.</summary>
internal sealed class ChatUser(string id)
{
    public string Id { get; } = id;

    /// <summary>Null while his connection is broken.</summary>
    public HubPeer? Peer { get; set; }

    public long BrokenSince { get; set; }

    public ChatLetters Letters { get; } = new();

    public int Status { get; set; }

    public string? StatusMessage { get; set; }

    public HashSet<ChatChannel> Channels { get; } = [];

    /// <summary>Users whose status he wants to know.</summary>
    public HashSet<string> Friends { get; } = [];
}
