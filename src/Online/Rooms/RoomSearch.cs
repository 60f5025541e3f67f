namespace Sixfold.Online.Rooms;

/// <summary>What a random join looks for. A room that is closed to random joins is still found by players who were in it.</summary>
/// <param name="MaxPlayers">Size of the room; 0 for any.</param>
internal sealed record RoomSearch(string UserId, string Lobby, int MaxPlayers, RoomFilter Filter)
{
    public bool Finds(HostedRoom room) =>
        room.Lobby == Lobby && !room.IsFull && (room is { IsOpen: true, IsVisible: true } || room.HasSeen(UserId)) && (MaxPlayers == 0 || room.MaxPlayers == MaxPlayers)
        && Filter.Matches(room.LobbyProperties);
}
