using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>How a new room is asked for, and how a refused request for a room is reported.</summary>
internal static class JoinMessages
{
    public static WireWriter WriteOptions(WireWriter writer, RoomOptions options) => writer
        .String(options.Name).String(options.Lobby).Count(options.MaxPlayers).Bool(options.IsOpen).Bool(options.IsVisible)
        .Map(options.Properties).Texts(options.LobbyProperties);

    /// <summary>Returns the failure callback that belongs to the request.</summary>
    public static Action<IRoomTarget> ReadFailure(ref WireReader reader)
    {
        var request = (RoomRequest)reader.Byte();
        var error = (JoinError)reader.Byte();
        var text = $"{request}: {error}";
        return request switch
        {
            RoomRequest.JoinRandom => target => target.OnJoinRandomFailed(error, text),
            RoomRequest.JoinByName => target => target.OnJoinRoomFailed(error, text),
            _ => target => target.OnCreateRoomFailed(error, text),
        };
    }
}
