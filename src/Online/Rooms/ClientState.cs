namespace Sixfold.Online.Rooms;

public enum ClientState
{
    Disconnected,
    Connecting,

    /// <summary>Connected and ready, outside any room. Offline mode reads so too.</summary>
    ConnectedToMaster,
    Joining,
    InRoom,

    /// <summary>Leaving the room and the server. A connect asked for now follows by itself.</summary>
    Disconnecting,
}
