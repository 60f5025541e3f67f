/*
 * Keeps colliders, bodies, joints and walkers in line with the simulation and drives it in fixed
 * steps. Changes are queued first, and an IsQueued flag on the component keeps it from being
 * queued twice. Settle then applies them as colliders, bodies, joints, because settling one kind
 * can queue the next. OnFixedStep settles, moves everything, and tells triggers, touches and
 * landings last. A solid collider on a body shares that body's core, while others get a static
 * core of their own, and much of the code here depends on which of the two it is.
 */
using System.Numerics;
using Jitter2.Dynamics;

namespace Sixfold.Engine;

/// <summary>
/// All solid things of a world. They are moved in fixed steps: first the walking characters, then the bodies; after that
/// triggers and touches are told. Changes of objects are taken over when the next question or step needs them.
/// </summary>
public sealed class PhysicsModule : WorldModule
{
    private readonly ChangedThings<Collider> changedColliders = new();
    private readonly List<BodyMotion> movedBodies = [];
    private readonly ChangedThings<RigidBody> changedBodies = new();
    private readonly ChangedThings<Joint> changedJoints = new();
    private readonly List<RigidBody> bodies = [];
    private readonly List<Joint> joints = [];
    private readonly List<CharacterMover> movers = [];
    private readonly Triggers triggers;
    private readonly Contacts contacts = new();
    /// <summary>
    /// Set while Settle runs, so that a call from within it returns at once instead of starting
    /// over on half-settled things.
    /// </summary>
    private bool isSettling;

    public PhysicsModule()
    {
        Simulation = new Jitter2.World
        {
            BroadPhaseFilter = new PairFilter(),
            // Slower things can't pass through a wall within one step.
            CcdVelocityThreshold = 2,
        };
        Casts = new Casts(this);
        triggers = new Triggers(this);
    }

    /// <summary>Metres a second squared.</summary>
    public Vector3 Gravity
    {
        get => Simulation.Gravity.ToSystem();
        set
        {
            // A refused value leaves the old gravity in force.
            if (Finite.Accept(value, "The gravity"))
                Simulation.Gravity = value.ToJitter();
        }
    }

    /// <summary>A collider that stands by itself came, went or moved; the box around where it was or is now.</summary>
    internal event Action<Vector3, Vector3>? GroundChanged;

    /// <summary>What the last step spent in the simulation of bodies.</summary>
    public TimeSpan SimulationTime { get; private set; }

    /// <summary>Colliders that stand by themselves in the world: ground, walls, furniture.</summary>
    internal HashSet<Collider> Standing { get; } = [];

    internal Jitter2.World Simulation { get; }

    internal Casts Casts { get; }

    internal List<IWalker> Walkers { get; } = [];

    internal void Add(Collider collider) => Refresh(collider, mustReshape: true);

    internal void Refresh(Collider collider, bool mustReshape = false)
    {
        // Forgetting the scale makes Settle build the shapes anew. This comes before the check of
        // the queue, so a collider already waiting because of a mere move is reshaped as well.
        if (mustReshape)
            collider.ShapedScale = default;
        if (collider.IsQueued)
            return;
        collider.IsQueued = true;
        changedColliders.Add(collider);
    }

    internal void Remove(Collider collider)
    {
        if (collider.IsQueued)
            changedColliders.Remove(collider);
        // Lowering the flag also makes a running SettleAll pass this collider over if it was
        // already taken from the queue.
        collider.IsQueued = false;
        Clear(collider);
    }

    /// <summary>
    /// The body must already have its core. Colliders below it are queued too, since they may now
    /// belong to this body.
    /// </summary>
    internal void Add(RigidBody body)
    {
        bodies.Add(body);
        body.Core!.BeginCollide += contacts.Note;
        OnCarrierChanged(body.Owner);
        Refresh(body);
    }

    internal void Refresh(RigidBody body)
    {
        if (body.IsQueued)
            return;
        body.IsQueued = true;
        changedBodies.Add(body);
    }

    /// <summary>
    /// The core goes last: joints and shapes that refer to it have to be let go first.
    /// </summary>
    internal void Remove(RigidBody body)
    {
        bodies.Remove(body);
        if (body.Motion is { IsQueued: true } motion)
            movedBodies.Remove(motion);
        foreach (var joint in joints)
            if (joint.Body == body || joint.ConnectedBody == body)
            {
                // Ties to the lost core are cut now; the queued joint looks at its ends again in
                // the next Settle.
                joint.Release();
                Refresh(joint);
            }
        OnCarrierChanged(body.Owner);
        // Switched-off colliders are included, because their shapes may still be on the core.
        foreach (var collider in body.Owner.GetAllInChildren<Collider>(evenInactive: true))
            if (collider.Core == body.Core)
                Clear(collider);
        // What was taken off it a moment ago.
        foreach (var collider in changedColliders)
            if (collider.Core == body.Core)
                Clear(collider);
        // Has to follow the clearing above, as Clear can queue this very body again.
        changedBodies.Remove(body);
        body.IsQueued = false;
        Simulation.Remove(body.Core!);
    }

    internal void Follow(BodyMotion motion) => movedBodies.Add(motion);

    internal void Add(Joint joint)
    {
        joints.Add(joint);
        Refresh(joint);
    }

    /// <summary>
    /// Only forgets the joint. Its constraints are taken out by Joint.Release, which OnDisable
    /// calls right after this.
    /// </summary>
    internal void Remove(Joint joint)
    {
        joints.Remove(joint);
        changedJoints.Remove(joint);
        joint.IsQueued = false;
    }

    internal void Add(CharacterMover mover)
    {
        movers.Add(mover);
        AddWalker(mover);
    }

    internal void Remove(CharacterMover mover)
    {
        movers.Remove(mover);
        RemoveWalker(mover);
    }

    internal void AddWalker(IWalker walker)
    {
        Walkers.Add(walker);
        OnCarrierChanged(walker.Owner);
    }

    internal void RemoveWalker(IWalker walker)
    {
        Walkers.Remove(walker);
        OnCarrierChanged(walker.Owner);
    }

    /// <summary>A body or a walker came or went, so the colliders below it belong to another one now.</summary>
    private void OnCarrierChanged(SceneObject thing)
    {
        // Colliders that are switched off are left alone here.
        foreach (var collider in thing.GetAllInChildren<Collider>(evenInactive: true))
            if (collider.IsActiveAndEnabled)
                Refresh(collider, mustReshape: true);
    }

    /// <summary>Takes over what happened to objects since the last time.</summary>
    internal void Settle()
    {
        // The counts joined by | are zero only when all four are zero, so one test finds that
        // there is nothing to do.
        if (isSettling || (changedColliders.Count | changedBodies.Count | movedBodies.Count | changedJoints.Count) == 0)
            return;
        isSettling = true;
        try
        {
            // The test reads the flag and lowers it in one go: true for a queued thing, false for
            // one removed meanwhile. The flag is down before the thing is settled, so it can be
            // queued again while that happens.
            SettleAll(changedColliders, static collider => collider.IsQueued && !(collider.IsQueued = false));
            // After the colliders, which queue their bodies, and before the joints, which a
            // rebuilt body queues.
            SettleAll(changedBodies, static body => body.IsQueued && !(body.IsQueued = false));
            foreach (var motion in movedBodies)
                FollowAlone(motion);
            movedBodies.Clear();
            if (changedJoints.Count == 0)
                return;
            SettleAll(changedJoints, static joint => joint.IsQueued && !(joint.IsQueued = false));
            // Cleared for all bodies first and then joined with |=, because several joints may
            // share a body and one that hangs is enough.
            foreach (var body in bodies)
                body.Motion!.Hangs = false;
            foreach (var joint in joints)
                if (joint.Body?.Motion is { } motion)
                    motion.Hangs |= joint.Hangs;
        }
        finally
        {
            isSettling = false;
        }
    }

    /// <param name="takeOut">False for one that was removed meanwhile.</param>
    private void SettleAll<T>(ChangedThings<T> changed, Func<T, bool> takeOut) where T : Component
    {
        var taken = changed.Take();
        foreach (var thing in taken)
            if (takeOut(thing))
                SettleAlone(thing);
        taken.Clear();
    }

    /// <summary>
    /// The order matters. Pending changes go in first, walkers and steered bodies set their motion
    /// before the simulation runs, and Take reads the results before any listener is told.
    /// </summary>
    protected internal override void OnFixedStep()
    {
        var seconds = World.Clock.FixedDelta;
        Settle();
        foreach (var mover in movers)
            mover.Step(seconds);
        foreach (var body in bodies)
            body.Motion!.Steer(seconds);
        foreach (var joint in joints)
            joint.Steer();
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        Simulation.Step(seconds, multiThread: false);
        SimulationTime = System.Diagnostics.Stopwatch.GetElapsedTime(start);
        foreach (var body in bodies)
            body.Motion!.Take();
        triggers.Step();
        contacts.Tell();
        // By index, since a foreach would throw if telling a landing added or removed a walker.
        for (var i = 0; i < movers.Count; i++)
            movers[i].TellLanding();
    }

    protected internal override void OnAnimate()
    {
        var fraction = World.Clock.FixedFraction;
        foreach (var mover in movers)
            mover.Draw(fraction);
        foreach (var body in bodies)
            body.Motion!.Draw(fraction);
    }

    protected internal override void OnShutdown() => Simulation.Dispose();

    private void Refresh(Joint joint)
    {
        if (joint.IsQueued)
            return;
        joint.IsQueued = true;
        changedJoints.Add(joint);
    }

    /// <summary>One thing that the simulation refuses must not hold up all others.</summary>
    private void SettleAlone(Component thing)
    {
        try
        {
            if (thing is Collider collider)
                Settle(collider);
            else if (thing is RigidBody body)
                Build(body);
            else
                ((Joint)thing).Build();
        }
        catch (Exception error)
        {
            // A joint that failed halfway may have made some of its ties already; Release takes
            // them out again.
            Log.Exception(error, thing, "the simulation");
            (thing as Joint)?.Release();
        }
    }

    private static void FollowAlone(BodyMotion motion)
    {
        try
        {
            motion.Follow();
        }
        catch (Exception error)
        {
            Log.Exception(error, "a body that was moved");
        }
    }

    /// <summary>
    /// Ends in one of three ways: nothing to do, a mere move, or a rebuild. The rebuild either
    /// hands the collider to its body or gives it a static core.
    /// </summary>
    private void Settle(Collider collider)
    {
        var transform = collider.Transform;
        var (position, rotation, scale) = (transform.Position, transform.Rotation, transform.WorldScale);
        if (!Finite.Is(position) || !Finite.Is(rotation) || !Finite.Is(scale))
        {
            Log.Warning($"{collider} was moved to a place that is no number; it stays solid where it was.");
            return;
        }
        var body = FindBody(collider.Owner);
        // Also one that is switched off: a dead man's limbs are no walls.
        var carrier = collider.Owner.GetInParents<IWalker>();
        // The shapes can stay only if scale, body and carrier are all what they were built for.
        var isShaped = collider.ShapedScale == scale && collider.Core is not null && body == collider.Body && carrier == collider.Carrier;
        if (isShaped)
        {
            // On the body's own core the shapes move along with the body.
            if (collider.Core == body?.Core)
                return;
            // Told before and after the move, so that both the place left and the place taken are
            // reported.
            TellGround(collider);
            Place(collider.Core!, position, rotation);
            collider.IsMobile = true;
            TellGround(collider);
            return;
        }

        // Must come before Body is replaced: Clear compares the old body's core to learn whose
        // core the shapes are on.
        Clear(collider);
        collider.Body = body;
        collider.Carrier = carrier;
        collider.ShapedScale = scale;
        collider.IsMobile |= body is not null || collider.Carrier is not null;
        if (body is not null && !collider.IsTrigger)
        {
            // The body is built later in the same Settle, so no core is made here. A trigger on a
            // body goes on instead and gets its own.
            Refresh(body);
            return;
        }
        collider.MakeShapes(scale);
        var core = Simulation.CreateRigidBody();
        core.MotionType = MotionType.Static;
        core.Tag = collider;
        collider.Core = core;
        Place(core, position, rotation);
        foreach (var shape in collider.Shapes)
            core.AddShape(shape, MassInertiaUpdateMode.Preserve);
        // Carried colliders and those on a RectTransform get a core but don't count as ground.
        if (collider.IsTrigger)
            triggers.Add(collider);
        else if (collider.Carrier is null && collider.Transform is not RectTransform)
            Standing.Add(collider);
        // Only now, as TellGround passes over what isn't in Standing.
        TellGround(collider);
    }

    private void Build(RigidBody body)
    {
        body.Build();
        // Joints are settled after bodies, so these are tied anew in the same Settle.
        foreach (var joint in joints)
            if (joint.Body == body || joint.ConnectedBody == body)
                Refresh(joint);
    }

    /// <summary>Takes its shapes out of the simulation.</summary>
    private void Clear(Collider collider)
    {
        if (collider.Core is null)
            return;
        // A shared core loses just this collider's shapes; a core of its own is removed whole.
        if (collider.Body?.Core == collider.Core)
        {
            foreach (var shape in collider.Shapes)
                if (shape.RigidBody == collider.Core)
                    collider.Core.RemoveShape(shape, MassInertiaUpdateMode.Preserve);
            if (collider.Body is { IsDestroyed: false } body)
                Refresh(body);
        }
        else
        {
            // While it is still in Standing and has its shapes, or nothing would be told.
            TellGround(collider);
            Standing.Remove(collider);
            Simulation.Remove(collider.Core);
        }
        collider.Shapes.Clear();
        collider.Core = null;
    }

    private void TellGround(Collider collider)
    {
        if (GroundChanged is null || !Standing.Contains(collider) || collider.Shapes.Count == 0)
            return;
        // Starts inside out, so the first box replaces both ends: boxes from 0 to 2 and from 1 to
        // 5 along an axis give 0 to 5.
        var min = new Vector3(float.PositiveInfinity);
        var max = new Vector3(float.NegativeInfinity);
        foreach (var shape in collider.Shapes)
        {
            min = Vector3.Min(min, shape.WorldBoundingBox.Min.ToSystem());
            max = Vector3.Max(max, shape.WorldBoundingBox.Max.ToSystem());
        }
        GroundChanged(min, max);
    }

    private static RigidBody? FindBody(SceneObject thing)
    {
        // The nearest body wins, beginning with the object itself; a body without a core is passed
        // over and the search goes on upwards.
        for (var at = thing; at is not null; at = at.Transform.Parent?.Owner)
            if (at.Get<RigidBody>() is { Core: not null } body)
                return body;
        return null;
    }

    private static void Place(Jitter2.Dynamics.RigidBody core, Vector3 position, Quaternion rotation)
    {
        // Writes only what differs, so an unchanged place causes no needless update in the
        // simulation.
        if (core.Position.ToSystem() != position)
            core.Position = position.ToJitter();
        if (core.Orientation.ToSystem() != rotation)
            core.Orientation = rotation.ToJitter();
    }
}
