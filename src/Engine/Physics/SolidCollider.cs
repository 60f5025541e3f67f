using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A collider of one plain shape about a middle.</summary>
public abstract class SolidCollider : Collider
{
    /// <summary>Middle of the shape in the object's own space.</summary>
    [Authored]
    public Vector3 Center
    {
        get;
        set
        {
            field = value;
            Reshape();
        }
    }

    /// <param name="size">The scale without mirroring.</param>
    private protected abstract ColliderShape MakeShape(Vector3 size);

    internal sealed override void AddShapes(Vector3 scale, List<ColliderShape> into)
    {
        var shape = MakeShape(Vector3.Abs(scale));
        shape.SetOffset(Center * scale, Quaternion.Identity);
        into.Add(shape);
    }
}
