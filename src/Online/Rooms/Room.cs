namespace Sixfold.Online.Rooms;

/// <summary>The room that this client is in, as far as it has heard, plus its own writes.</summary>
public sealed class Room
{
    private readonly PropertyStore properties = new();
    private readonly List<Player> players = [];

    internal Room(string name, int maxPlayers)
    {
        Name = name;
        MaxPlayers = maxPlayers;
    }

    /// <summary>Unique, not blank, free of ':'.</summary>
    public string Name { get; }

    public int MaxPlayers { get; }

    public bool IsOpen { get; internal set; } = true;

    public bool IsVisible { get; internal set; } = true;

    public int PlayerCount => players.Count;

    /// <summary>In ascending order of their actor numbers, the local player included.</summary>
    public IReadOnlyList<Player> Players => players;

    public IReadOnlyDictionary<string, object?> Properties => properties.Values;

    public Player? Master => players.Find(player => player.IsMaster);

    internal PropertyStore Store => properties;

    internal List<Player> Members => players;

    public Player? FindPlayer(int actorNumber) => players.Find(player => player.ActorNumber == actorNumber);
}
