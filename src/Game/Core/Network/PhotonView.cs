using System.Numerics;
using Sixfold.Engine;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Core;

/// <summary>
/// Makes its object one that all clients of a room share: it has the same id everywhere, and methods marked
/// <see cref="RemoteCallAttribute"/> on its components can be called from the others.
/// </summary>
public sealed class PhotonView : Component, IRoomObject
{
    /// <summary>For objects placed in a scene: 1 to 999, the same on all clients. 0 for objects that a room creates.</summary>
    public int sceneId;

    /// <summary>Metres from the middle of a level. A bullet that misses everything in it still ends nearer.</summary>
    private const float Farthest = 500;

    private readonly List<HeldCall> heldCalls = [];

    /// <summary>The time up to which each sender has used the pace of a call.</summary>
    private readonly Dictionary<(RemoteCallTable.Entry Call, Player Sender), double> paces = [];

    private CallGate gate;
    private bool startsLate;

    private enum CallGate
    {
        /// <summary>All calls wait.</summary>
        Closed,

        /// <summary>This client's own calls run at once, since its components already rely on them; those of others wait.</summary>
        OwnCalls,
        Open,
    }

    /// <summary>Null while no room knows the object.</summary>
    public RoomView? RoomView { get; private set; }

    /// <summary>0 while no room knows the object.</summary>
    public int ViewID => RoomView?.Id ?? 0;

    /// <summary>What was given at creation.</summary>
    public object?[] InstantiationData => RoomView?.Data ?? [];

    /// <summary>The player whose object this is; null for bots and all else that belongs to the room.</summary>
    public Player? Player => RoomView?.Owner;

    /// <summary>This client moves the object and decides for it. True on the master for what belongs to the room, such as bots.</summary>
    public bool IsMine => RoomView is { IsMine: true };

    /// <summary>The object belongs to the player at this client. Never true for what belongs to the room.</summary>
    public bool IsOwnedByLocalPlayer => RoomView?.Owner is { IsLocal: true };

    /// <summary>The object's components are set up. Pooled ones are some frames after its activation.</summary>
    internal bool IsReady => gate == CallGate.Open;

    RoomView? IRoomObject.View
    {
        get => RoomView;
        set
        {
            RoomView = value;
            heldCalls.Clear();
            paces.Clear();
            gate = CallGate.Closed;
            if (value is null)
                startsLate = false;
        }
    }

    /// <inheritdoc cref="RoomClient.Call(RoomView, string, CallTarget, object?[])"/>
    /// <exception cref="ArgumentException">No component of the object has such a method, so the call would get lost on the others.</exception>
    public bool Call(string method, CallTarget target, params object?[] arguments)
    {
        var isUrgent = IsUrgent(method, arguments);
        return RoomView is { } view && (isUrgent ? view.Client.CallUrgently(view, method, target, arguments) : view.Client.Call(view, method, target, arguments));
    }

    /// <inheritdoc cref="RoomClient.Call(RoomView, string, Player, object?[])"/>
    /// <inheritdoc cref="Call(string, CallTarget, object?[])" path="/exception"/>
    /// <param name="target">Null for all others.</param>
    public bool Call(string method, Player? target, params object?[] arguments)
    {
        if (target is null)
            return Call(method, CallTarget.Others, arguments);
        var isUrgent = IsUrgent(method, arguments);
        return RoomView is { } view && (isUrgent ? view.Client.CallUrgently(view, method, target, arguments) : view.Client.Call(view, method, target, arguments));
    }

    void IRoomObject.Activate()
    {
        Owner.SetActive(true);
        if (!startsLate)
            AcceptCalls();
    }

    void IRoomObject.OnRemoteCall(string method, object?[] arguments, Player sender)
    {
        // The object may have gone with its scene, while the room still knows it.
        if (IsDestroyed)
            return;
        if (Find(method, arguments) is not var (target, entry))
        {
            // The name comes from another player's program, so only harmless letters of it go into the log.
            var name = string.Concat(method.Where(char.IsAsciiLetterOrDigit).Take(40));
            Log.Warning($"{Owner.Name} has no remote call {name} for these {arguments.Length} arguments.");
            return;
        }
        // Ask now, and not when a held call runs: by then there may be another master.
        if (!entry.Terms.FromAnyone && sender != RoomView?.Controller)
            return;
        if (!sender.IsLocal && !(Array.TrueForAll(arguments, IsInWorld) && IsInPace(entry, sender)))
            return;
        var call = new HeldCall(target, entry, arguments, sender);
        if (gate == CallGate.Open || (gate == CallGate.OwnCalls && sender.IsLocal))
            Run(call);
        else
            heldCalls.Add(call);
    }

    /// <summary>The object's components come to life some time after its activation; calls wait until then.</summary>
    internal void HoldCalls() => startsLate = true;

    internal void AcceptOwnCalls() => gate = CallGate.OwnCalls;

    /// <summary>Runs what waited, in the order it came, and everything from now on at once.</summary>
    internal void AcceptCalls()
    {
        // A held call may call everyone in turn; its own part of that runs at once.
        gate = CallGate.OwnCalls;
        for (var i = 0; i < heldCalls.Count; i++)
            Run(heldCalls[i]);
        heldCalls.Clear();
        gate = CallGate.Open;
    }

    /// <summary>Forgets the room's id. The pool does so with objects that come back.</summary>
    internal void Clear() => ((IRoomObject)this).View = null;

    protected override void OnCreate()
    {
        if (sceneId == 0)
            return;
        Network.Client.AddSceneView(sceneId, this);
        gate = CallGate.Open;
    }

    protected override void OnDestroy()
    {
        if (sceneId != 0 && RoomView is { } view)
            view.Client.RemoveSceneView(view);
    }

    private bool IsUrgent(string method, object?[] arguments)
    {
        // The object may have gone with its scene, while the room still knows it.
        if (IsDestroyed)
            return false;
        if (Find(method, arguments) is var (_, entry))
        {
            if (!entry.Terms.FromAnyone && RoomView?.Controller is { IsLocal: false })
                Log.Error($"Nobody hears {method} of {Owner.Name}: another client controls it, and the method isn't marked {nameof(RemoteCallAttribute.FromAnyone)}.");
            return entry.Terms.IsUrgent;
        }
        var types = string.Join(", ", arguments.Select(argument => argument?.GetType().Name ?? "null"));
        throw new ArgumentException($"{Owner.Name} has no remote call {method}({types}).", nameof(method));
    }

    private (Component Target, RemoteCallTable.Entry Entry)? Find(string method, object?[] arguments)
    {
        var components = Owner.Components;
        for (var i = 0; i < components.Count; i++)
            if (RemoteCallTable.Of(components[i].GetType()).Find(method, arguments) is { } entry)
                return (components[i], entry);
        return null;
    }

    /// <summary>False for a place that is none, or lies where no level reaches: whatever goes there would never arrive.</summary>
    private static bool IsInWorld(object? argument) => argument switch
    {
        Vector3 place => place.Length() <= Farthest,
        Vector3[] places => Array.TrueForAll(places, static place => place.Length() <= Farthest),
        _ => true,
    };

    /// <summary>By the server's clock, so that calls which have waited for a slow frame here count as they were sent.</summary>
    private bool IsInPace(RemoteCallTable.Entry call, Player sender)
    {
        if (call.Terms.MostASecond == 0)
            return true;
        var now = RoomView!.Client.CallTime;
        var usedUntil = Math.Max(now, paces.GetValueOrDefault((call, sender)));
        if (usedUntil >= now + 1)
            return false;
        paces[(call, sender)] = usedUntil + 1.0 / call.Terms.MostASecond;
        return true;
    }

    private void Run(in HeldCall call)
    {
        try
        {
            call.Entry.Call(call.Target, call.Arguments, call.Sender);
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{Owner.Name}, remote call {call.Entry.Name}");
        }
    }

    private readonly record struct HeldCall(Component Target, RemoteCallTable.Entry Entry, object?[] Arguments, Player Sender);
}
