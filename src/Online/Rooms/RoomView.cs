namespace Sixfold.Online.Rooms;

/// <summary>Ties an object of this client to the same object on the others.</summary>
public sealed class RoomView
{
    internal RoomView(RoomClient client, int id, IRoomObject item)
    {
        Client = client;
        Id = id;
        Object = item;
    }

    public RoomClient Client { get; }

    /// <summary>Positive. Objects placed in a scene have the fixed ids 1 to 999, equal on all clients.</summary>
    public int Id { get; }

    public IRoomObject Object { get; }

    /// <summary>Blank for objects placed in a scene.</summary>
    public string Template { get; internal init; } = "";

    /// <summary>What was given at creation.</summary>
    public object?[] Data { get; internal init; } = [];

    /// <summary>The player whose object this is. Null for room objects and objects placed in a scene.</summary>
    public Player? Owner { get; internal init; }

    /// <summary>The owner, or the present master if there is none. Null outside a room.</summary>
    public Player? Controller => Owner ?? Client.CurrentRoom?.Master;

    /// <summary>This client controls the object; true on the master for room and scene objects. For "belongs to the local player" ask <see cref="Owner"/>.</summary>
    public bool IsMine => Controller is { IsLocal: true };
}
