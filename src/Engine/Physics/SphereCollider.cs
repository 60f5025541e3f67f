using System.Numerics;

namespace Sixfold.Engine;

public sealed class SphereCollider : Collider
{
    private Vector3 center;
    private float radius = 0.5f;

    [Authored]
    public Vector3 Center
    {
        get => center;
        set
        {
            center = value;
            Reshape();
        }
    }

    [Authored]
    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            Reshape();
        }
    }

    internal override void AddShapes(Vector3 scale, List<ColliderShape> into)
    {
        var size = Vector3.Abs(scale);
        var shape = new RodShape(this, Math.Max(radius * Math.Max(size.X, Math.Max(size.Y, size.Z)), 0.0005f), 0);
        shape.SetOffset(center * scale, Quaternion.Identity);
        into.Add(shape);
    }
}
