using System.Numerics;

namespace Sixfold.Engine;

public sealed class BoxCollider : Collider
{
    /// <summary>Middle of the box in the object's own space.</summary>
    [Authored]
    public Vector3 Center { get; set; }

    [Authored]
    public Vector3 Size { get; set; } = Vector3.One;
}
