using System.Numerics;

namespace Sixfold.Engine;

public sealed class BoxCollider : Collider
{
    private Vector3 center;
    private Vector3 size = Vector3.One;

    /// <summary>Middle of the box in the object's own space.</summary>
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
    public Vector3 Size
    {
        get => size;
        set
        {
            size = value;
            Reshape();
        }
    }

    internal override void AddShapes(Vector3 scale, List<ColliderShape> into)
    {
        // Flat boxes have no volume to weigh and no side to hit.
        var shape = new BoxShape(this, Vector3.Max(Vector3.Abs(size * scale) / 2, new Vector3(0.0005f)));
        shape.SetOffset(center * scale, Quaternion.Identity);
        into.Add(shape);
    }
}
