using System.Numerics;
using Sixfold.Engine;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Core;

/// <summary>Holds the connection to the rooms and delivers what came in at the start of every frame.</summary>
internal sealed class RoomModule : WorldModule
{
    public RoomClient Client { get; } = new();

    /// <summary>
    /// A connected client stays awake, because others may depend on it: its player stands among them, or it is their master.
    /// </summary>
    protected override bool KeepsAwake => Client is { State: not ClientState.Disconnected, OfflineMode: false };

    protected override void OnAdded()
    {
        Client.CallbackFailed = static error => Log.Exception(error, "a room callback");
        Client.Pool = new PoolToCome(Client);
    }

    protected override void OnReceive() => Client.Poll();

    protected override void OnShutdown() => Client.Dispose();

    /// <summary>Makes the pool when a room first asks for an object, since a first match may begin before any lobby has made it.</summary>
    private sealed class PoolToCome(RoomClient client) : IRoomObjectPool
    {
        public IRoomObject? Take(string template, Vector3 position, Quaternion rotation)
        {
            PhotonPool.StaticReinitPool();
            return client.Pool == this ? null : client.Pool?.Take(template, position, rotation);
        }

        public void Return(IRoomObject item) { }
    }
}
