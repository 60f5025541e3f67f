using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Chat;

/// <summary>All chats of one server, one for each version of the game.</summary>
/// <inheritdoc cref="ChatLimits" path="/param"/>
internal sealed class ChatHub(double linesAtOnce = ChatHub.LinesAtOnce) : IHub
{
    /// <summary>
    /// More than clients allow themselves, since lines may arrive in a bunch, and a program started anew begins to count from zero.
    /// </summary>
    public const double LinesAtOnce = 2 * ChatClient.LinesAtOnce;

    private readonly Lock gate = new();
    private readonly ChatLimits limits = new(linesAtOnce);
    private readonly Dictionary<string, ChatSpace> spaces = [];

    public void Enter(HubPeer peer)
    {
    }

    public bool Receive(HubPeer peer, ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message) { MostItems = ChatSpace.MostItems };
        var request = (ChatRequest)reader.Byte();
        lock (gate)
        {
            if (!spaces.TryGetValue(peer.AppVersion, out var space))
                spaces[peer.AppVersion] = space = new ChatSpace(limits);

            var isDone = peer.Seat switch
            {
                _ when request == ChatRequest.Begin => space.Begin(peer, ref reader),
                ChatUser user => space.Receive(user, request, ref reader),
                _ => throw new WireException("Chat begins with a beginning."),
            };
            if (isDone)
                reader.ExpectEnd();

            return isDone;
        }
    }

    public void Leave(HubPeer peer, bool onPurpose)
    {
        lock (gate)
        {
            if (peer.Seat is ChatUser user && user.Peer == peer)
                spaces[peer.AppVersion].Leave(user, onPurpose);
        }
    }

    public void Tick(CallbackGuard guard)
    {
        lock (gate)
        {
            foreach (var (version, space) in spaces.ToArray())
            {
                guard.Run(space.Tick);
                if (space.IsEmpty)
                    spaces.Remove(version);
            }
        }
    }
}
