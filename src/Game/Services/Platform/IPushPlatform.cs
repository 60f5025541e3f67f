using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Takes messages to players who are away.</summary>
public interface IPushPlatform
{
    /// <summary>Where messages travel; null until the player is logged in.</summary>
    BackendClient? Backend { get; set; }

    /// <summary>A message for this player, on the main thread. The first who listens also gets what came before.</summary>
    event Action<PushMessage>? Received;

    /// <param name="userId">The receiver's backend id.</param>
    /// <param name="message">What he gets.</param>
    /// <param name="waits">Also while he is away.</param>
    /// <param name="done">Once, in a later frame: whether it was taken.</param>
    void Send(string userId, string message, bool waits, Action<bool> done);
}
