namespace Sixfold.Online.Rooms;

/// <summary>A member of a room, or the local player before joining one.</summary>
public sealed class Player
{
    private readonly PropertyStore properties = new();

    internal Player(int actorNumber, string userId, bool isLocal)
    {
        ActorNumber = actorNumber;
        UserId = userId;
        IsLocal = isLocal;
    }

    /// <summary>Positive and rising in the order of joining; never used twice in one room. 0 outside a room.</summary>
    public int ActorNumber { get; internal set; }

    /// <summary>The backend's player id, checked by the server.</summary>
    public string UserId { get; internal set; }

    public bool IsLocal { get; }

    public bool IsMaster { get; internal set; }

    /// <summary>False once the player has left.</summary>
    public bool IsInRoom { get; internal set; }

    public IReadOnlyDictionary<string, object?> Properties => properties.Values;

    internal PropertyStore Store => properties;

    public override string ToString() => $"{ActorNumber} {UserId}";
}
