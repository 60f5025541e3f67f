using System.Numerics;

namespace Sixfold.Engine;

/// <summary>An upright rod with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    [Authored]
    public Vector3 Center { get; set; }

    [Authored]
    public float Radius { get; set; } = 0.5f;

    /// <summary>From end to end, both round caps included.</summary>
    [Authored]
    public float Height { get; set; } = 2;
}
