using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Finds its way over walkable ground and goes it, around others. With a <see cref="CharacterMover"/> on the same object it
/// guides that one, and input of the mover comes on top; alone it moves the object itself.
/// </summary>
public sealed class NavAgent : Component, IWalker
{
    /// <summary>A destination may move this far before a new way is looked for.</summary>
    private const float Slack = 0.5f;

    /// <summary>
    /// How fast it changes its mind about the side on which it passes others, and its body follows: the share of the change that a second
    /// would bring, if it went on as in the first moment. Without it, two who give way to each other tremble.
    /// </summary>
    private const float Calm = 8;

    private readonly List<Vector3> way = [];
    private readonly NavProgress progress = new();
    private NavModule? module;
    private CharacterMover? mover;
    private Vector3? destination;
    private Vector3 position, previous, drawn;
    private Vector3 velocity, wanted, plannedEnd;

    /// <summary>What the way around others adds to the straight one.</summary>
    private Vector3 detour;

    /// <summary>Where it went in the last moments. The body looks there: a short step aside turns nobody.</summary>
    private Vector3 heading;

    /// <summary>It turns the body, and has known the way since it began to. Before, it may still go where it was sent last.</summary>
    private bool isTurning;

    private int next;
    private int revision;
    private bool isWriting;
    private bool isPlacedAnew;

    /// <summary>Metres a second.</summary>
    public float speed = 3.5f;

    /// <summary>Degrees a second; 0 never turns the object.</summary>
    public float angularSpeed = 360;

    /// <summary>Metres a second squared.</summary>
    public float acceleration = 20;

    public float radius = 0.3f;

    public float height = 1.8f;

    /// <summary>It is there when it comes as near as this, in metres.</summary>
    public float stoppingDistance = 0.1f;

    /// <summary>Areas it may walk on, a bit for each.</summary>
    public int areas = Navigation.AllAreas;

    /// <summary>Turns the object to where it goes.</summary>
    public bool updatesRotation = true;

    /// <summary>Where to go; setting it starts the search for a way. Null when nothing is wanted.</summary>
    public Vector3? Destination
    {
        get => destination;
        set
        {
            if (value is { } point && !Finite.Accept(point, "The destination", this))
                return;
            destination = value;
            if (value is not { } end)
            {
                way.Clear();
                IsPathPending = false;
                return;
            }
            // A target that is followed moves a little all the time. Move the end of the way along instead of planning anew.
            if (way.Count > 0 && !IsPathPending && Vector3.DistanceSquared(end, plannedEnd) < Slack * Slack)
            {
                if (IsPathComplete)
                {
                    var before = LengthAhead(Position);
                    way[^1] = end;
                    progress.MoveEnd(LengthAhead(Position) - before);
                }
                return;
            }
            if (Vector3.DistanceSquared(end, plannedEnd) > 1)
                progress.ChangeEnd();
            IsPathPending = true;
        }
    }

    /// <summary>Holds it where it is; the way is kept.</summary>
    public bool IsStopped { get; set; }

    /// <summary>True until the way to the last destination was looked for, in one of the next fixed steps.</summary>
    public bool IsPathPending { get; private set; }

    /// <summary>False when the way ends short of a destination that can't be reached.</summary>
    public bool IsPathComplete { get; private set; }

    /// <summary>Metres still to go; endless while there is no way.</summary>
    public float RemainingDistance => IsPathPending || way.Count == 0 ? float.PositiveInfinity : LengthAhead(Position);

    /// <summary>Where its feet are after the last fixed step.</summary>
    public Vector3 Position => mover?.Position ?? (isPlacedAnew ? Transform.Position : position);

    public Vector3 Velocity => mover?.Velocity ?? velocity;

    /// <summary>The bends still ahead, the end included.</summary>
    public ReadOnlySpan<Vector3> Way => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(way)[Math.Min(next, way.Count)..];

    float IWalker.Radius => radius;

    float IWalker.Height => height;

    bool IWalker.IsSolid => mover is null;

    protected internal override void OnEnable()
    {
        module = World.Module<NavModule>();
        isPlacedAnew = true;
        module.Add(this);
        Transform.Moved += OnMoved;
    }

    protected internal override void OnDisable()
    {
        Transform.Moved -= OnMoved;
        module?.Remove(this);
        if (mover.Exists())
            mover.Guidance = Vector3.Zero;
        (module, mover, velocity) = (null, null, Vector3.Zero);
    }

    internal void Step(float seconds)
    {
        FindMover();
        if (isPlacedAnew)
            TakePlace();
        wanted = Vector3.Zero;
        var at = Position;
        var ground = at;
        var place = module!.Mesh?.Nearest(at, 2, areas, out ground) ?? -1;
        if (place >= 0)
        {
            Plan(at);
            if (!IsStopped && way.Count > 0)
                wanted = Follow(module.Mesh!, place, at, ground, seconds);
        }
        if (!Finite.Is(wanted))
            wanted = Vector3.Zero;
        heading += (wanted - heading) * (isTurning ? Math.Min(1, Calm * seconds) : 1);
        if (mover is not null)
            mover.Guidance = wanted;
        else
            MoveSelf(place, ground, seconds);
    }

    internal void Draw(float fraction, float seconds)
    {
        if (mover is null && !isPlacedAnew)
        {
            var at = Vector3.Lerp(previous, position, fraction);
            if (at != drawn)
            {
                drawn = at;
                isWriting = true;
                Transform.Position = at;
                isWriting = false;
                _ = Transform.Position;
            }
        }
        isTurning = updatesRotation && angularSpeed > 0 && (isTurning || !IsPathPending);
        if (!isTurning || wanted == Vector3.Zero || heading.LengthSquared() < 0.04f)
            return;
        var forward = Transform.Forward;
        var yaw = MathF.Atan2(-forward.X, -forward.Z);
        var turn = MathF.IEEERemainder(MathF.Atan2(-heading.X, -heading.Z) - yaw, MathF.Tau);
        var most = float.DegreesToRadians(angularSpeed) * seconds;
        if (MathF.Abs(turn) > 0.001f)
            Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw + Math.Clamp(turn, -most, most));
    }

    /// <summary>Looks for a way when there is a new destination or new ground.</summary>
    private void Plan(Vector3 at)
    {
        if (destination is not { } end || (!IsPathPending && revision == module!.Revision) || !module!.TakeTurn())
            return;
        var before = LengthAhead(at);
        IsPathComplete = module.FindPath(at, end, way, areas);
        // There is no way down from the top of a crate, but the agent can step off it.
        if (!IsPathComplete && mover is not null && module.FindDrop(at, end, areas, out var drop))
        {
            IsPathComplete = module.FindPath(drop, end, way, areas);
            way.Insert(0, drop);
        }
        IsPathPending = false;
        (next, revision, plannedEnd) = (0, module.Revision, end);
        progress.MoveEnd(LengthAhead(at) - before);
    }

    private Vector3 Follow(NavMesh mesh, int place, Vector3 at, Vector3 ground, float seconds)
    {
        while (next < way.Count - 1 && (Flat(way[next] - at).LengthSquared() < 0.0025f || CanWalk(mesh, place, ground, way[next + 1])))
            next++;
        var ahead = Flat(way[next] - at);
        var distance = ahead.Length();
        if (next == way.Count - 1 && distance <= stoppingDistance)
        {
            progress.Restart();
            return Vector3.Zero;
        }
        var left = LengthAhead(at);
        switch (progress.Check(left, speed, seconds))
        {
            case NavProgress.Advice.LookAgain:
                IsPathPending = true;
                break;
            case NavProgress.Advice.StepAside:
                var aside = progress.Aside(ahead) * speed;
                if (CanWalk(mesh, place, ground, ground + aside * 0.2f) || !CanWalk(mesh, place, ground, ground - aside * 0.2f))
                    return aside;
                progress.TurnBack();
                return -aside;
        }
        if (distance < 1e-4f)
            return Vector3.Zero;
        // It slows down before the end, and meets a bend exactly, or it would run past them.
        var straight = ahead / distance * Math.Min(Math.Min(speed, left * 5 + 0.1f), distance / seconds);
        var around = progress.IsStuck ? straight : Crowd.GoAround(module!.Walkers, this, straight);
        if (around != straight && !CanWalk(mesh, place, ground, ground + around * 0.3f))
            around = straight;
        detour += (around - straight - detour) * Math.Min(1, Calm * seconds);
        if (detour.LengthSquared() < 0.01f)
            return straight;
        return Vector3.Normalize(straight + detour) * straight.Length();
    }

    private float LengthAhead(Vector3 at)
    {
        var length = 0f;
        for (var i = next; i < way.Count; i++)
        {
            length += Flat(way[i] - at).Length();
            at = way[i];
        }
        return length;
    }

    private bool CanWalk(NavMesh mesh, int place, Vector3 from, Vector3 to)
    {
        mesh.Walk(place, from, to, areas, out var last, out var isThere);
        return isThere && MathF.Abs(last.Y - to.Y) < 1;
    }

    private void MoveSelf(int place, Vector3 ground, float seconds)
    {
        previous = position;
        var change = wanted - velocity;
        var most = acceleration * seconds;
        velocity += change.LengthSquared() > most * most ? Vector3.Normalize(change) * most : change;
        var aside = progress.IsStuck ? Vector3.Zero : Crowd.GiveWay(module!.Walkers, this, ref velocity, wanted != Vector3.Zero, seconds);
        if (place < 0)
        {
            velocity = Vector3.Zero;
            return;
        }
        var step = velocity * seconds + aside;
        var mesh = module!.Mesh!;
        place = mesh.Walk(place, ground, ground + step, areas, out position, out var isThere);
        if (isThere)
            return;
        // Along the border, first to one side, then to the other.
        var rest = Flat(ground + step - position);
        place = mesh.Walk(place, position, position + new Vector3(rest.X, 0, 0), areas, out position, out _);
        mesh.Walk(place, position, position + new Vector3(0, 0, rest.Z), areas, out position, out _);
    }

    private void FindMover()
    {
        if (mover is { Enabled: true, IsDestroyed: false })
            return;
        var before = mover;
        mover = Owner.Get<CharacterMover>() is { IsActiveAndEnabled: true } found ? found : null;
        if (before is not null && mover is null)
            isPlacedAnew = true;
    }

    private void OnMoved() => isPlacedAnew |= !isWriting && mover is null && Transform.Position != drawn;

    private void TakePlace()
    {
        isPlacedAnew = false;
        var place = Transform.Position;
        if (!Finite.Is(place))
        {
            Log.Warning($"{this} was moved to a place that is no number; it stays where it was.");
            place = drawn;
            isWriting = true;
            Transform.Position = place;
            isWriting = false;
        }
        position = previous = drawn = place;
        (velocity, detour, heading) = (Vector3.Zero, Vector3.Zero, Vector3.Zero);
        if (destination is not null)
            IsPathPending = true;
    }

    private static Vector3 Flat(Vector3 v) => v with { Y = 0 };
}
