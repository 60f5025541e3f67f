using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Carries places between an object and its body. The object's place is kept as seen from the object above it, so what hangs
/// on a weapon stays on it however fast the hand moves between two steps.
/// </summary>
internal sealed class BodyMotion(RigidBody body, Jitter2.Dynamics.RigidBody core)
{
    /// <summary>Farther than this in one step is a new place, not a motion.</summary>
    private const float Jump = 0.5f;

    /// <summary>What hangs feels no more of a sudden move than this, in metres a second: short chains would be torn.</summary>
    private const float MostJolt = 0.5f;

    private Vector3 middle;
    private Vector3 previousPosition, position, drawnPosition;
    private Quaternion previousRotation, rotation, drawnRotation;
    private Vector3 frameVelocity;

    /// <summary>Nothing to draw: it didn't move, or the simulation doesn't have it yet.</summary>
    private bool isResting = true;

    public bool IsQueued { get; set; }

    /// <summary>Tied to the object above: it is simulated as seen from there, and only feels how that speeds up and slows down.</summary>
    public bool Hangs { get; set; }

    /// <summary>True while the simulation itself moves the object.</summary>
    public bool IsWriting { get; private set; }

    /// <summary>Centre of mass as seen from the object, scaled.</summary>
    public Vector3 Middle
    {
        get => middle;
        set
        {
            middle = value;
            PlaceCore();
        }
    }

    public void OnMoved()
    {
        if (IsWriting || IsQueued)
            return;
        IsQueued = true;
        body.World.Module<PhysicsModule>().Follow(this);
    }

    /// <summary>Puts the body where its object is, without speed from the way there.</summary>
    public void PlaceCore()
    {
        var transform = body.Transform;
        Target(out var at, out var turned);
        if (!Finite.Is(at) || !Finite.Is(turned))
        {
            Refuse();
            return;
        }
        core.Position = at.ToJitter();
        core.Orientation = turned.ToJitter();
        previousPosition = position = drawnPosition = transform.LocalPosition;
        previousRotation = rotation = drawnRotation = transform.LocalRotation;
        isResting = false;
    }

    /// <summary>The object, or one above it, was moved by code and not by the simulation.</summary>
    public void Follow()
    {
        IsQueued = false;
        var transform = body.Transform;
        // Reading the place makes the transform tell of the next change.
        _ = transform.Position;
        if (body.IsKinematic)
            return;
        if (transform.LocalPosition != drawnPosition || transform.LocalRotation != drawnRotation)
        {
            PlaceCore();
            return;
        }
        if (Hangs)
            return;
        Target(out var at, out _);
        if (Vector3.Distance(at, core.Position.ToSystem()) > Jump)
            PlaceCore();
    }

    public void OnKinematicChanged()
    {
        PlaceCore();
        core.MotionType = body.IsKinematic ? Jitter2.Dynamics.MotionType.Kinematic : Jitter2.Dynamics.MotionType.Dynamic;
        core.Velocity = core.AngularVelocity = default;
    }

    /// <summary>Before a step: a kinematic body gets the speed that brings it to its object, so it pushes what is in its way.</summary>
    public void Steer(float seconds)
    {
        if (!body.IsKinematic)
        {
            if (Hangs && body.Transform.Parent is { } parent)
                Carry(parent, seconds);
            return;
        }
        Target(out var at, out var turned);
        if (!Finite.Is(at) || !Finite.Is(turned))
        {
            Refuse();
            return;
        }
        SteerTo(core, at, turned, seconds);
    }

    private void Carry(Transform parent, float seconds)
    {
        var turned = Quaternion.Normalize(parent.Rotation * rotation);
        var at = parent.ToWorld(position) + Vector3.Transform(middle, turned);
        var way = at - core.Position.ToSystem();
        if (!Finite.Is(way) || (way.LengthSquared() < 1e-10f && frameVelocity == Vector3.Zero))
            return;
        var isJump = way.LengthSquared() > Jump * Jump;
        var velocity = isJump ? Vector3.Zero : way / seconds;
        var jolt = isJump ? Vector3.Zero : velocity - frameVelocity;
        if (jolt.LengthSquared() > MostJolt * MostJolt)
            jolt = Vector3.Normalize(jolt) * MostJolt;
        core.Velocity -= jolt.ToJitter();
        frameVelocity = way.LengthSquared() < 1e-10f ? Vector3.Zero : velocity;
        core.Position = at.ToJitter();
        core.Orientation = turned.ToJitter();
    }

    public static void SteerTo(Jitter2.Dynamics.RigidBody core, Vector3 at, Quaternion turned, float seconds)
    {
        var way = at - core.Position.ToSystem();
        if (way.LengthSquared() > 4)
        {
            core.Position = at.ToJitter();
            core.Orientation = turned.ToJitter();
            way = Vector3.Zero;
        }
        var velocity = way.LengthSquared() < 1e-12f ? Vector3.Zero : way / seconds;
        var turn = turned * Quaternion.Conjugate(core.Orientation.ToSystem());
        if (turn.W < 0)
            turn = -turn;
        // For the small turns of one step the sine is the angle.
        var spin = new Vector3(turn.X, turn.Y, turn.Z) * (2 / seconds);
        if (spin.LengthSquared() < 1e-8f)
            spin = Vector3.Zero;
        if (core.Velocity.ToSystem() != velocity)
            core.Velocity = velocity.ToJitter();
        if (core.AngularVelocity.ToSystem() != spin)
            core.AngularVelocity = spin.ToJitter();
    }

    /// <summary>After a step: where the object is to be drawn next.</summary>
    public void Take()
    {
        if (body.IsKinematic)
            return;
        (previousPosition, previousRotation) = (position, rotation);
        if (!core.IsActive)
            return;
        isResting = false;
        var turned = core.Orientation.ToSystem();
        var at = core.Position.ToSystem() - Vector3.Transform(middle, turned);
        if (body.Transform.Parent is { } parent)
        {
            position = parent.ToLocal(at);
            rotation = Quaternion.Normalize(Quaternion.Conjugate(parent.Rotation) * turned);
        }
        else
        {
            (position, rotation) = (at, turned);
        }
    }

    /// <summary>Every frame: on its way from the last step to this one.</summary>
    public void Draw(float fraction)
    {
        if (isResting || body.IsKinematic || IsQueued)
            return;
        isResting = position == previousPosition && rotation == previousRotation;
        drawnPosition = Vector3.Lerp(previousPosition, position, fraction);
        drawnRotation = Quaternion.Slerp(previousRotation, rotation, fraction);
        IsWriting = true;
        body.Transform.LocalPosition = drawnPosition;
        body.Transform.LocalRotation = drawnRotation;
        IsWriting = false;
        _ = body.Transform.Position;
    }

    private void Target(out Vector3 at, out Quaternion turned)
    {
        turned = body.Transform.Rotation;
        at = body.Transform.Position + Vector3.Transform(middle, turned);
    }

    private void Refuse()
    {
        Log.Warning($"{body} was moved to a place that is no number; it stays where it was.");
        IsWriting = true;
        body.Transform.LocalPosition = drawnPosition;
        body.Transform.LocalRotation = drawnRotation;
        IsWriting = false;
        _ = body.Transform.Position;
    }
}
