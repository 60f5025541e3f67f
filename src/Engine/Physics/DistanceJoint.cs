using System.Numerics;
using Jitter2.Dynamics.Constraints;

namespace Sixfold.Engine;

/// <summary>Keeps two points within reach of each other, like a cord.</summary>
public sealed class DistanceJoint : Joint
{
    /// <summary>The point on the other end, in its own space.</summary>
    [Authored]
    public Vector3 ConnectedAnchor { get; set; }

    [Authored]
    public float MinDistance { get; set; }

    [Authored]
    public float MaxDistance { get; set; } = 1;

    private protected override void Tie(Vector3 anchor)
    {
        var other = ConnectedBody?.Transform ?? Transform.Parent;
        // The limit counts from the distance at which the two were tied.
        var far = other?.ToWorld(ConnectedAnchor) ?? ConnectedAnchor;
        if (!Finite.Accept(far, "The far anchor", this) || !Finite.Accept(MinDistance, "The distance", this) || !Finite.Accept(MaxDistance, "The distance", this))
            return;
        var now = Vector3.Distance(anchor, far);
        Make<DistanceLimit>().Initialize(far.ToJitter(), anchor.ToJitter(), new LinearLimit(MinDistance - now, MaxDistance - now));
    }
}
