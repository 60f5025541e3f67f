using System.Numerics;

namespace Sixfold.Engine;

public sealed class SphereCollider : Collider
{
    [Authored]
    public Vector3 Center { get; set; }

    [Authored]
    public float Radius { get; set; } = 0.5f;
}
