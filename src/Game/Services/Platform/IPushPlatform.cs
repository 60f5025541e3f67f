using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Sends messages to players who are away, and receives those for this one.</summary>
public interface IPushPlatform
{
    /// <summary>Where messages travel; null until the player is logged in.</summary>
    BackendClient? Backend { get; set; }

    /// <summary>A message for this player, on the main thread. The first subscriber also gets the messages that came before.</summary>
    event Action<PushMessage>? Received;

    /// <param name="userId">The receiver's backend id.</param>
    /// <param name="message">The text that the receiver gets.</param>
    /// <param name="waits">Keeps the message while the receiver is away.</param>
    /// <param name="done">Once, in a later frame: whether it was taken.</param>
    void Send(string userId, string message, bool waits, Action<bool> done);
}
