namespace Sixfold.Online.Rooms;

/// <summary>
/// Hears what happens to a <see cref="RoomClient"/>. Everything comes from inside <see cref="RoomClient.Poll"/>,
/// in the order in which the server relayed it. Targets may come and go inside a callback.
/// </summary>
public interface IRoomTarget
{
    /// <summary>Connected and ready to join, online or in offline mode.</summary>
    void OnConnectedToMaster() { }

    /// <summary>Called after <see cref="OnLeftRoom"/> when the disconnect ended a stay in a room.</summary>
    void OnDisconnected(DisconnectCause cause) { }

    /// <summary>This client is in a room, joined or created.</summary>
    void OnJoinedRoom() { }

    void OnCreateRoomFailed(JoinError error, string message) { }

    void OnJoinRoomFailed(JoinError error, string message) { }

    void OnJoinRandomFailed(JoinError error, string message) { }

    /// <summary>Called after leaving on request and after a broken connection. <see cref="RoomClient.CurrentRoom"/> is null by now.</summary>
    void OnLeftRoom() { }

    /// <summary>The player's properties are there already.</summary>
    void OnPlayerEntered(Player player) { }

    /// <summary>
    /// The player is out of the room's list but keeps properties and user id. If the player was master, the next one has taken over already.
    /// </summary>
    void OnPlayerLeft(Player player) { }

    void OnMasterSwitched(Player newMaster) { }

    /// <summary>Also called for this client's own changes. A removed key has the value null.</summary>
    void OnRoomPropertiesChanged(IReadOnlyDictionary<string, object?> changed) { }

    void OnPlayerPropertiesChanged(Player player, IReadOnlyDictionary<string, object?> changed) { }

    void OnEvent(byte code, object? content, Player sender) { }
}
