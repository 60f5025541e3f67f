using System.Numerics;
using Sixfold.Engine;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Core;

/// <summary>The game's one connection to the rooms, and the objects that all clients of a room share.</summary>
public static class Network
{
    public static RoomClient Client => World.Current.Module<RoomModule>().Client;

    /// <summary>The view of a living shared object, or null.</summary>
    public static PhotonView? FindView(int id) => Client.FindView(id)?.Object is PhotonView { IsDestroyed: false } view ? view : null;

    /// <inheritdoc cref="RoomClient.Create"/>
    /// <remarks>The server takes away what only the master may make: see <see cref="RoomRules.MemberObjects"/>.</remarks>
    public static PhotonView? Create(string template, Vector3 position, Quaternion rotation, params object?[] data) =>
        Client.Create(template, position, rotation, data)?.Object as PhotonView;

    /// <inheritdoc cref="RoomClient.CreateRoomObject"/>
    public static PhotonView? CreateRoomObject(string template, Vector3 position, Quaternion rotation, params object?[] data) =>
        Client.CreateRoomObject(template, position, rotation, data)?.Object as PhotonView;

    /// <summary>Takes a shared object away on every client. An object that no room knows is simply destroyed.</summary>
    /// <returns>False when another client controls it.</returns>
    public static bool Destroy(SceneObject thing)
    {
        if (thing.Get<PhotonView>()?.RoomView is { } view)
            return Client.Destroy(view);
        thing.Destroy();
        return true;
    }
}
