namespace Sixfold.Online.Rooms;

/// <summary>An object that exists on every client of a room. The caller's network component implements it.</summary>
public interface IRoomObject
{
    /// <summary>
    /// Set on a fresh, still inactive object before <see cref="Activate"/>, so its hooks can read id, owner and data.
    /// Null again before it goes back to its pool, or when the room is left.
    /// </summary>
    RoomView? View { get; set; }

    void Activate();

    /// <param name="arguments">Only the kinds of value that <see cref="RoomClient.Call(RoomView, string, CallTarget, object?[])"/> lists.</param>
    void OnRemoteCall(string method, object?[] arguments, Player sender);
}
