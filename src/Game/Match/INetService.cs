using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Searches for matches and holds the connection to the rooms.</summary>
public interface INetService : IService
{
    /// <summary>A search ended without a match.</summary>
    event Action? OnConnectFailed;

    /// <summary>The last match was left by a broken connection and may still be open.</summary>
    bool HasToken { get; }

    /// <param name="gameMode">2 is the first match, which is played alone.</param>
    /// <param name="loadRoomHandler">Called once, with the match's level, when it is time to load it.</param>
    /// <returns>The level that is searched for.</returns>
    int ConnectAndJoinRandomRoom(int gameMode, Action<int>? loadRoomHandler);

    void LeaveRoom();
}
