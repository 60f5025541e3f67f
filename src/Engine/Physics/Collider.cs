using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// The solid shape of an object. It follows its object, on that object's layer. Colliders below a <see cref="RigidBody"/>
/// make up its shape; those below a <see cref="CharacterMover"/> are met by rays only; all others stand still unless somebody
/// moves them.
/// </summary>
public abstract class Collider : Component
{
    private PhysicsModule? physics;
    private bool isTrigger;

    /// <summary>Lets everything through and only tells what is inside, by <see cref="ITriggerListener"/>.</summary>
    [Authored]
    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            isTrigger = value;
            Reshape();
        }
    }

    /// <summary>The body whose shape this is a part of; null for what stands by itself.</summary>
    public RigidBody? Body { get; internal set; }

    internal IWalker? Carrier { get; set; }

    /// <summary>What holds the shapes in the simulation: the body's, or one of its own that stands still.</summary>
    internal Jitter2.Dynamics.RigidBody? Core { get; set; }

    internal List<ColliderShape> Shapes { get; } = [];

    /// <summary>The scale its shapes were made for.</summary>
    internal Vector3 ShapedScale { get; set; }

    /// <summary>True for what has moved or can: triggers notice only such, or they would report the ground they stand on.</summary>
    internal bool IsMobile { get; set; }

    internal bool IsQueued { get; set; }

    /// <summary>For triggers: the colliders that are inside now, and those of a step ago.</summary>
    internal List<Collider>? Inside { get; set; }

    internal List<Collider>? InsideBefore { get; set; }

    /// <summary>Makes its shapes anew; none when their size is no number.</summary>
    internal void MakeShapes(Vector3 scale)
    {
        Shapes.Clear();
        AddShapes(scale, Shapes);
        foreach (var shape in Shapes)
        {
            if (shape.HasBounds)
                continue;
            Log.Warning($"{this} has a size that is no number: nothing meets it.");
            Shapes.Clear();
            return;
        }
    }

    /// <summary>Makes the shapes for an object of this scale, placed by <see cref="ColliderShape.SetOffset"/> about the object.</summary>
    internal abstract void AddShapes(Vector3 scale, List<ColliderShape> into);

    /// <summary>The shape itself changed.</summary>
    protected void Reshape() => physics?.Refresh(this, mustReshape: true);

    protected internal override void OnEnable()
    {
        physics = World.Module<PhysicsModule>();
        physics.Add(this);
        Transform.Moved += OnMoved;
    }

    protected internal override void OnDisable()
    {
        Transform.Moved -= OnMoved;
        physics?.Remove(this);
        physics = null;
    }

    private void OnMoved()
    {
        // What is a part of a body moves with it in the simulation.
        if (!IsQueued && !(Body?.Motion is { IsWriting: true } && Core == Body.Core))
            physics?.Refresh(this);
    }
}
