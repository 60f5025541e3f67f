using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Sixfold.Engine;

/// <summary>
/// Lets physics move the object: weight, pushes, joints. Its shape is the colliders on it and below. Between two fixed steps it
/// is drawn on its way, and it moves along with the object it hangs below.
/// </summary>
public sealed class RigidBody : Component
{
    /// <summary>For each kilogram of a body without shape: that of a small ball.</summary>
    private const float PointInertia = 0.001f;

    /// <summary>Cubic metres.</summary>
    private const float LeastVolume = 1e-10f;

    private PhysicsModule? physics;
    private float mass = 1;
    private float drag;
    private float angularDrag = 0.05f;
    private float bounciness;
    private bool usesGravity = true;
    private bool isKinematic;

    /// <summary>Kilograms.</summary>
    [Authored]
    public float Mass
    {
        get => mass;
        set
        {
            if (!(value > 0) || !Finite.Accept(value, "The mass", this))
                return;
            mass = value;
            physics?.Refresh(this);
        }
    }

    /// <summary>How fast motion fades by itself, a second.</summary>
    [Authored]
    public float Drag
    {
        get => drag;
        set
        {
            if (!Finite.Accept(value, "The drag", this))
                return;
            drag = value;
            Apply();
        }
    }

    [Authored]
    public float AngularDrag
    {
        get => angularDrag;
        set
        {
            if (!Finite.Accept(value, "The drag", this))
                return;
            angularDrag = value;
            Apply();
        }
    }

    /// <summary>0 stays where it falls, 1 comes back as fast.</summary>
    [Authored]
    public float Bounciness
    {
        get => bounciness;
        set
        {
            if (!Finite.Accept(value, "The bounciness", this))
                return;
            bounciness = value;
            Apply();
        }
    }

    [Authored]
    public bool UsesGravity
    {
        get => usesGravity;
        set
        {
            usesGravity = value;
            Apply();
        }
    }

    /// <summary>Follows its object as code or animation moves it, and pushes others without being pushed.</summary>
    [Authored]
    public bool IsKinematic
    {
        get => isKinematic;
        set
        {
            if (isKinematic == value)
                return;
            isKinematic = value;
            physics?.Settle();
            Motion?.OnKinematicChanged();
            Apply();
        }
    }

    /// <summary>Metres a second.</summary>
    public Vector3 Velocity
    {
        get => Core?.Velocity.ToSystem() ?? Vector3.Zero;
        set
        {
            if (Ready() is { } core && Finite.Accept(value, "The velocity", this))
                core.Velocity = value.ToJitter();
        }
    }

    /// <summary>Degrees a second about each axis of the world.</summary>
    public Vector3 AngularVelocity
    {
        get => (Core?.AngularVelocity.ToSystem() ?? Vector3.Zero) * (180 / MathF.PI);
        set
        {
            if (Ready() is { } core && Finite.Accept(value, "The turning speed", this))
                core.AngularVelocity = (value * (MathF.PI / 180)).ToJitter();
        }
    }

    /// <summary>Lies still and costs nothing until something touches or pushes it.</summary>
    public bool IsSleeping => Core is { IsActive: false };

    internal Jitter2.Dynamics.RigidBody? Core { get; private set; }

    internal BodyMotion? Motion { get; private set; }

    internal bool IsQueued { get; set; }

    /// <summary>Those it is tied to, once for each joint.</summary>
    internal List<RigidBody> Joined { get; } = [];

    public void AddForce(Vector3 force, Push kind = Push.Force)
    {
        if (Finite.Accept(force, "The force", this) && Ready() is { } core)
            core.Velocity += (force * Share(kind)).ToJitter();
    }

    /// <summary>Pushes at a point of the world, which may also turn the body.</summary>
    public void AddForceAt(Vector3 force, Vector3 point, Push kind = Push.Force)
    {
        if (!Finite.Accept(force, "The force", this) || !Finite.Accept(point, "The point of a force", this) || Ready() is not { } core)
            return;
        AddForce(force, kind);
        AddTorque(Vector3.Cross(point - core.Position.ToSystem(), force), kind);
    }

    /// <summary>Turns about an axis of the world, by the right hand. With the kinds that ignore weight: radians.</summary>
    public void AddTorque(Vector3 torque, Push kind = Push.Force)
    {
        if (!Finite.Accept(torque, "The torque", this) || Ready() is not { } core)
            return;
        var turn = torque.ToJitter();
        if (kind is Push.Force or Push.Impulse)
            turn = JVector.Transform(turn, core.Data.InverseInertiaWorld) * mass;
        core.AngularVelocity += turn * Share(kind);
    }

    protected internal override void OnEnable()
    {
        physics = World.Module<PhysicsModule>();
        Core = physics.Simulation.CreateRigidBody();
        Core.Tag = this;
        Core.EnableCcd = true;
        Motion = new BodyMotion(this, Core);
        Core.MotionType = isKinematic ? Jitter2.Dynamics.MotionType.Kinematic : Jitter2.Dynamics.MotionType.Dynamic;
        Apply();
        physics.Add(this);
        Transform.Moved += Motion.OnMoved;
    }

    protected internal override void OnDisable()
    {
        if (Motion is not null)
            Transform.Moved -= Motion.OnMoved;
        physics?.Remove(this);
        physics = null;
        Core = null;
        Motion = null;
    }

    /// <summary>Gives the body in the simulation the shapes of its colliders, about their common centre of mass.</summary>
    internal void Build()
    {
        var core = Core!;
        core.ClearShapes(MassInertiaUpdateMode.Preserve);
        var back = Quaternion.Conjugate(Transform.Rotation);
        var shapes = new List<(ColliderShape Shape, Vector3 Offset, Quaternion Turn)>();
        var middle = Vector3.Zero;
        var total = 0f;
        foreach (var collider in Owner.GetAllInChildren<Collider>())
        {
            if (collider.Body != this || collider.IsTrigger || !collider.Enabled || collider.IsDestroyed)
                continue;
            collider.MakeShapes(collider.Transform.WorldScale);
            collider.Core = core;
            var place = Vector3.Transform(collider.Transform.Position - Transform.Position, back);
            var turn = Quaternion.Normalize(back * collider.Transform.Rotation);
            foreach (var shape in collider.Shapes)
            {
                shape.GetOffset(out var offset, out _);
                offset = place + Vector3.Transform(offset, turn);
                shape.SetOffset(offset, turn);
                shape.CalculateMassInertia(out _, out var com, out var weight);
                middle += com.ToSystem() * weight;
                total += weight;
                shapes.Add((shape, offset, turn));
            }
        }
        middle = total > 0 ? middle / total : Vector3.Zero;
        foreach (var (shape, offset, turn) in shapes)
        {
            shape.SetOffset(offset - middle, turn);
            core.AddShape(shape, MassInertiaUpdateMode.Preserve);
        }
        // Nothing, or a sheet without thickness, has no volume that could be weighed.
        if (total > LeastVolume)
            core.SetMassInertia(mass);
        else
            core.SetMassInertia(JSymmetricMatrix.CreateScale(new JVector(mass * PointInertia)), mass);
        Motion!.Middle = middle;
    }

    /// <summary>What a push of this kind adds to the velocity, for each unit.</summary>
    private float Share(Push kind) => kind switch
    {
        Push.Force => World.Clock.FixedDelta / mass,
        Push.Impulse => 1 / mass,
        Push.Acceleration => World.Clock.FixedDelta,
        _ => 1,
    };

    /// <summary>The body as the simulation knows it, when pushes can move it.</summary>
    private Jitter2.Dynamics.RigidBody? Ready()
    {
        physics?.Settle();
        return isKinematic ? null : Core;
    }

    private void Apply()
    {
        if (Core is null)
            return;
        var step = World.Clock.FixedDelta;
        Core.Damping = (Math.Clamp(drag * step, 0, 1), Math.Clamp(angularDrag * step, 0, 1));
        Core.AffectedByGravity = usesGravity;
        Core.Restitution = Math.Clamp(bounciness, 0, 1);
    }
}
