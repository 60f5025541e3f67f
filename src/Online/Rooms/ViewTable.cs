using System.Numerics;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>The networked objects of one client: those placed in its scenes and those a room made.</summary>
internal sealed class ViewTable(RoomClient client, CallbackGuard guard)
{
    /// <summary>
    /// Bytes of each sender's calls that wait: far more than arrive while a level starts. Beyond that, they are for objects that never come.
    /// </summary>
    private const int MostWaiting = 16 * 1024;

    private readonly Dictionary<int, RoomView> views = [];

    /// <summary>
    /// The last object id that each actor has given out. An object with a higher id is still to come, one with a lower id has been here
    /// already.
    /// </summary>
    private readonly Dictionary<int, int> lastIds = [];

    /// <summary>
    /// Calls that arrived before the object they are for, because its scene is still loading or because they have overtaken its creation.
    /// </summary>
    private readonly List<(int ViewId, Player Sender, byte[] Call)> waitingCalls = [];
    private int lastNumber;

    public RoomView? Find(int id) => views.GetValueOrDefault(id);

    public RoomView AddSceneView(int id, IRoomObject item)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(id);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(id, RoomClient.LastSceneViewId);
        var view = new RoomView(client, id, item);
        item.View = view;
        return views[id] = view;
    }

    /// <summary>Does nothing when the next scene has already given the id to an object of its own.</summary>
    public void RemoveSceneView(RoomView view)
    {
        if (Find(view.Id) == view)
            views.Remove(view.Id);

        view.Object.View = null;
    }

    /// <summary>Takes an object from the pool and ties it to its view. The caller activates it.</summary>
    /// <param name="id">0 draws a fresh one for the local player.</param>
    public RoomView? Make(int id, Player? owner, string template, Vector3 position, Quaternion rotation, object?[] data)
    {
        if (client.Pool?.Take(template, position, rotation) is not { } item)
            return null;

        var view = new RoomView(client, id == 0 ? NextId() : id, item) { Owner = owner, Template = template, Data = data };
        views[view.Id] = view;
        lastIds[view.Id / HostedRoom.ViewIdsPerActor] = view.Id;
        item.View = view;
        return view;
    }

    public void Remove(RoomView view)
    {
        if (!views.Remove(view.Id))
            return;

        view.Object.View = null;
        guard.Run(() => client.Pool?.Return(view.Object));
    }

    public void RemoveOwnedBy(Player player)
    {
        foreach (var view in views.Values.Where(view => view.Owner == player).ToArray())
            Remove(view);
    }

    /// <summary>Removes the room's objects at the end of a stay. Those placed in scenes stay with their scenes.</summary>
    public void RemoveMade()
    {
        foreach (var view in views.Values.Where(view => view.Id > RoomClient.LastSceneViewId).ToArray())
            Remove(view);

        waitingCalls.Clear();
        lastIds.Clear();
        lastNumber = 0;
    }

    /// <inheritdoc cref="RoomClient.CallTime"/>
    public double CallTime { get; private set; }

    public void Call(ref WireReader reader, Player sender)
    {
        var call = reader.Rest;
        var time = reader.Float();
        var id = reader.Int();
        if (Find(id) is { } view)
            Call(view, reader.String(), reader.Values(), sender, time);
        else if (IsToCome(id) && call.Length + waitingCalls.Where(other => other.Sender == sender).Sum(static other => other.Call.Length) <= MostWaiting)
            waitingCalls.Add((id, sender, call.ToArray()));
    }

    public void Call(RoomView view, string method, object?[] arguments, Player sender, double time)
    {
        CallTime = time;
        try
        {
            view.Object.OnRemoteCall(method, arguments, sender);
        }
        catch (Exception exception)
        {
            guard.Report(exception);
        }
    }

    public void DeliverWaitingCalls()
    {
        for (var i = 0; i < waitingCalls.Count; i++)
        {
            var (id, sender, call) = waitingCalls[i];
            if (Find(id) is null)
                continue;

            waitingCalls.RemoveAt(i--);
            guard.Run(() =>
            {
                var reader = new WireReader(call);
                Call(ref reader, sender);
            });
        }
    }

    private bool IsToCome(int id) => id is > 0 and <= RoomClient.LastSceneViewId || id > lastIds.GetValueOrDefault(id / HostedRoom.ViewIdsPerActor);

    private int NextId()
    {
        var first = client.LocalPlayer.ActorNumber * HostedRoom.ViewIdsPerActor;
        do
            lastNumber = lastNumber % (HostedRoom.ViewIdsPerActor - 1) + 1;
        while (views.ContainsKey(first + lastNumber));

        return first + lastNumber;
    }
}
