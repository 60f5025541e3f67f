using System.Numerics;
using Jitter2.Dynamics.Constraints;

namespace Sixfold.Engine;

/// <summary>Holds together at one point and turns freely: a link of a chain.</summary>
public sealed class BallJoint : Joint
{
    private protected override void Tie(Vector3 anchor) => Make<BallSocket>().Initialize(anchor.ToJitter());
}
