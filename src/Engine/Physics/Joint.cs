using System.Numerics;
using Jitter2.Dynamics.Constraints;

namespace Sixfold.Engine;

/// <summary>
/// Ties this object's body to another, or to the object above when none is named: a charm hangs on its weapon. Without a joint
/// and a body the object simply hangs rigidly where it is. Tied bodies pass through each other.
/// </summary>
public abstract class Joint : Component
{
    private readonly List<Constraint> constraints = [];
    private PhysicsModule? physics;
    private (RigidBody Body, RigidBody Other)? joined;

    /// <summary>The other end; null ties to the object above, or to the world where there is none.</summary>
    [Authored]
    public RigidBody? ConnectedBody { get; set; }

    /// <summary>Where the tie sits, in this object's own space.</summary>
    [Authored]
    public Vector3 Anchor { get; set; }

    public RigidBody? Body { get; private set; }

    /// <summary>Stands in the simulation for an object above that is no body.</summary>
    internal Jitter2.Dynamics.RigidBody? Hook { get; private set; }

    internal bool IsQueued { get; set; }

    /// <summary>Makes the ties between the two, by <see cref="Make{T}"/>; the anchor is in the world.</summary>
    private protected abstract void Tie(Vector3 anchor);

    private protected T Make<T>() where T : Constraint, new()
    {
        var tie = physics!.Simulation.CreateConstraint<T>(Other!, Body!.Core!);
        constraints.Add(tie);
        return tie;
    }

    private protected Jitter2.Dynamics.RigidBody? Other => Hook ?? ConnectedBody?.Core;

    /// <summary>Ties anew, from where both are now.</summary>
    internal void Build()
    {
        Release();
        Body = Owner.Get<RigidBody>();
        if (physics is null || Body?.Core is null)
            return;
        if (ConnectedBody is null)
        {
            Hook = physics.Simulation.CreateRigidBody();
            Hook.MotionType = Jitter2.Dynamics.MotionType.Static;
            if (Transform.Parent is { } parent)
            {
                Hook.Position = parent.Position.ToJitter();
                Hook.Orientation = parent.Rotation.ToJitter();
            }
        }
        var anchor = Transform.ToWorld(Anchor);
        if (Other is null || !Finite.Accept(anchor, "The anchor", this))
            return;
        Tie(anchor);
        if (ConnectedBody is not null)
        {
            joined = (Body, ConnectedBody);
            Body.Joined.Add(ConnectedBody);
            ConnectedBody.Joined.Add(Body);
        }
    }

    internal void Release()
    {
        foreach (var tie in constraints)
            if (tie.IsValid)
                physics?.Simulation.Remove(tie);
        constraints.Clear();
        if (Hook is not null)
            physics?.Simulation.Remove(Hook);
        Hook = null;
        joined?.Body.Joined.Remove(joined.Value.Other);
        joined?.Other.Joined.Remove(joined.Value.Body);
        joined = null;
    }

    /// <summary>True when this end is held, link by link, by the object above.</summary>
    internal bool Hangs
    {
        get
        {
            var at = this;
            // A ring of links holds itself.
            for (var i = 0; i < 100 && at is not null; i++)
            {
                if (at.ConnectedBody is null)
                    return at.Transform.Parent is not null && at.Transform.Parent == Transform.Parent;
                at = at.ConnectedBody.Exists() ? at.ConnectedBody.Owner.Get<Joint>() : null;
            }
            return false;
        }
    }

    /// <summary>Before a step: the hook goes where the object above is.</summary>
    internal void Steer()
    {
        if (Hook is null || Transform.Parent is not { } parent)
            return;
        var (position, rotation) = (parent.Position, parent.Rotation);
        if (!Finite.Is(position) || (Hook.Position.ToSystem() == position && Hook.Orientation.ToSystem() == rotation))
            return;
        Hook.Position = position.ToJitter();
        Hook.Orientation = rotation.ToJitter();
    }

    protected internal override void OnEnable()
    {
        physics = World.Module<PhysicsModule>();
        physics.Add(this);
    }

    protected internal override void OnDisable()
    {
        physics?.Remove(this);
        Release();
        physics = null;
        Body = null;
    }
}
