using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Sixfold.Engine;

/// <summary>
/// One convex piece of a collider, known to the simulation and to ray casts alike. It is a core (a box, a line, a triangle,
/// a hull) with a <see cref="Rounding"/> around it.
/// </summary>
internal abstract class ColliderShape(Collider collider) : RigidBodyShape
{
    private Vector3 offset;
    private Quaternion turn = Quaternion.Identity;
    private bool isTurned;

    public Collider Collider => collider;

    public virtual float Rounding => 0;

    /// <summary>False for one whose size or place is no number.</summary>
    public bool HasBounds
    {
        get
        {
            for (var i = 0; i < 6; i++)
            {
                var direction = Vector3.Zero;
                direction[i / 2] = i % 2 * 2 - 1;
                SupportMap(direction.ToJitter(), out var end);
                if (!Finite.Is(end.ToSystem()))
                    return false;
            }
            return true;
        }
    }

    /// <summary>Where the shape sits on its body, seen from the body's centre of mass.</summary>
    public void SetOffset(Vector3 offset, Quaternion turn)
    {
        (this.offset, this.turn) = (offset, turn);
        isTurned = turn != Quaternion.Identity;
    }

    public void GetOffset(out Vector3 offset, out Quaternion turn) => (offset, turn) = (this.offset, this.turn);

    public void GetPlace(out Vector3 position, out Quaternion rotation)
    {
        ref var data = ref RigidBody.Data;
        rotation = data.Orientation.ToSystem();
        position = data.Position.ToSystem();
        if (offset != Vector3.Zero)
            position += Vector3.Transform(offset, rotation);
        if (isTurned)
            rotation *= turn;
    }

    /// <summary>In the world; the direction has length 1. A ray that starts inside meets nothing.</summary>
    public bool Ray(Vector3 from, Vector3 direction, out float distance, out Vector3 normal)
    {
        GetPlace(out var position, out var rotation);
        var back = Quaternion.Conjugate(rotation);
        if (!RayCore(Vector3.Transform(from - position, back), Vector3.Transform(direction, back), out distance, out normal))
            return false;
        normal = Vector3.Transform(normal, rotation);
        return true;
    }

    /// <summary>The closest points of a line in the world and of the core.</summary>
    public void Closest(Vector3 a, Vector3 b, out Vector3 onLine, out Vector3 onCore)
    {
        GetPlace(out var position, out var rotation);
        var back = Quaternion.Conjugate(rotation);
        ClosestCore(Vector3.Transform(a - position, back), Vector3.Transform(b - position, back), out onLine, out onCore);
        onLine = Vector3.Transform(onLine, rotation) + position;
        onCore = Vector3.Transform(onCore, rotation) + position;
    }

    public sealed override void SupportMap(in JVector direction, out JVector result)
    {
        var along = direction.ToSystem();
        var point = isTurned
            ? Vector3.Transform(Farthest(Vector3.Transform(along, Quaternion.Conjugate(turn))), turn)
            : Farthest(along);
        result = (point + offset).ToJitter();
    }

    public sealed override void GetCenter(out JVector point) => point = (offset + Vector3.Transform(Middle, turn)).ToJitter();

    protected virtual Vector3 Middle => Vector3.Zero;

    protected abstract bool RayCore(Vector3 from, Vector3 direction, out float distance, out Vector3 normal);

    protected abstract void ClosestCore(Vector3 a, Vector3 b, out Vector3 onLine, out Vector3 onCore);

    /// <summary>The point that lies farthest in a direction, rounding included.</summary>
    protected abstract Vector3 Farthest(Vector3 direction);
}
