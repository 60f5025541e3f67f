using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="INetService"/>
/// <remarks>Opens the room of the first match, which is played alone. It finds no others yet: each search fails in a later frame.</remarks>
[InjectionAlias(typeof(INetService))]
public sealed class NetService : Service, INetService
{
    private const int Tutorial = 2;

    [Inject] private readonly GameSettings gameSettings = null!;

    private Action<int>? loadRoomHandler;

    public event Action? OnConnectFailed;

    public bool HasToken => false;

    public int ConnectAndJoinRandomRoom(int gameMode, Action<int>? loadRoomHandler)
    {
        if (gameMode != Tutorial)
        {
            Scheduler.After(0, () =>
            {
                LogError("There are no matches yet to join.");
                OnConnectFailed?.Invoke();
            });
            return 0;
        }
        this.loadRoomHandler = loadRoomHandler;
        if (Network.Client.OfflineMode && Network.Client.IsReadyToJoin)
            CreateRoom();
        else
            Network.Client.OfflineMode = true;
        return gameSettings.TutorialBattleLevelIndex;
    }

    public void LeaveRoom() => Network.Client.Disconnect();

    public override void OnConnectedToMaster() => CreateRoom();

    public override void OnJoinedRoom()
    {
        var handler = loadRoomHandler;
        loadRoomHandler = null;
        handler?.Invoke(gameSettings.TutorialBattleLevelIndex);
    }

    private void CreateRoom()
    {
        if (Network.Client.OfflineMode && loadRoomHandler is not null)
            Network.Client.CreateRoom(new RoomOptions { MaxPlayers = 1 });
    }
}
