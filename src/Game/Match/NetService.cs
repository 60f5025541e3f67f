using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="INetService"/>
/// <remarks>Finds no matches yet: each search fails in a later frame.</remarks>
[InjectionAlias(typeof(INetService))]
public sealed class NetService : Service, INetService
{
    private const int Tutorial = 2;

    [Inject] private readonly GameSettings gameSettings = null!;

    public event Action? OnConnectFailed;

    public bool HasToken => false;

    public int ConnectAndJoinRandomRoom(int gameMode, Action<int>? loadRoomHandler)
    {
        Scheduler.After(0, () =>
        {
            LogError("There are no matches yet to join.");
            OnConnectFailed?.Invoke();
        });
        return gameMode == Tutorial ? gameSettings.TutorialBattleLevelIndex : 0;
    }

    public void LeaveRoom() => Network.Client.Disconnect();
}
