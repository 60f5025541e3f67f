using System.Numerics;

namespace Sixfold.Engine;

/// <summary>An upright rod with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    private Vector3 center;
    private float radius = 0.5f;
    private float height = 2;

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

    /// <summary>From end to end, both round caps included.</summary>
    [Authored]
    public float Height
    {
        get => height;
        set
        {
            height = value;
            Reshape();
        }
    }

    internal override void AddShapes(Vector3 scale, List<ColliderShape> into)
    {
        var size = Vector3.Abs(scale);
        var round = Math.Max(radius * Math.Max(size.X, size.Z), 0.0005f);
        var shape = new RodShape(this, round, Math.Max(0, height * size.Y / 2 - round));
        shape.SetOffset(center * scale, Quaternion.Identity);
        into.Add(shape);
    }
}
