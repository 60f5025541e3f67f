namespace Sixfold.Online.Rooms;

/// <summary>What a random join looks for.</summary>
/// <param name="MaxPlayers">Size of the room; 0 for any.</param>
internal sealed record RoomSearch(string Lobby, int MaxPlayers, RoomFilter Filter)
{
    public bool Finds(HostedRoom room) =>
        room.Lobby == Lobby && room is { IsOpen: true, IsVisible: true, IsFull: false } && (MaxPlayers == 0 || room.MaxPlayers == MaxPlayers)
        && Filter.Matches(room.LobbyProperties);
}
