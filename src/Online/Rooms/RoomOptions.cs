namespace Sixfold.Online.Rooms;

public sealed record RoomOptions
{
    /// <summary>Blank: the server makes a unique one.</summary>
    public string Name { get; init; } = "";

    public int MaxPlayers { get; init; } = 6;

    public bool IsOpen { get; init; } = true;

    public bool IsVisible { get; init; } = true;

    public IReadOnlyDictionary<string, object?> Properties { get; init; } = new Dictionary<string, object?>();

    /// <summary>Keys that the filter of a random join can ask for.</summary>
    public IReadOnlyList<string> LobbyProperties { get; init; } = [];

    /// <summary>Random joins only find rooms of their own lobby.</summary>
    public string Lobby { get; init; } = RoomClient.DefaultLobby;
}
