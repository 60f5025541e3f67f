using System.Numerics;
using Jitter2.Dynamics.Constraints;

namespace Sixfold.Engine;

/// <summary>Holds two bodies together as if they were one.</summary>
public sealed class FixedJoint : Joint
{
    private protected override void Tie(Vector3 anchor)
    {
        Make<BallSocket>().Initialize(anchor.ToJitter());
        Make<FixedAngle>().Initialize();
    }
}
