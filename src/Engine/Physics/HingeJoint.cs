using System.Numerics;
using Jitter2.Dynamics.Constraints;

namespace Sixfold.Engine;

/// <summary>Turns about one axis only, like a door.</summary>
public sealed class HingeJoint : Joint
{
    /// <summary>In this object's own space.</summary>
    [Authored]
    public Vector3 Axis { get; set; } = Vector3.UnitY;

    /// <summary>Degrees from where it was tied; no limit from -180 to 180.</summary>
    [Authored]
    public float MinAngle { get; set; } = -180;

    [Authored]
    public float MaxAngle { get; set; } = 180;

    private protected override void Tie(Vector3 anchor)
    {
        Make<BallSocket>().Initialize(anchor.ToJitter());
        var axis = Vector3.Transform(Vector3.Normalize(Axis), Transform.Rotation);
        if (!(axis.LengthSquared() > 0.5f))
        {
            Log.Warning($"The axis {Axis} of {this} is no direction: it turns any way.");
            return;
        }
        var limit = MinAngle <= -180 && MaxAngle >= 180 ? AngularLimit.Full : AngularLimit.FromDegree(MinAngle, MaxAngle);
        Make<HingeAngle>().Initialize(axis.ToJitter(), limit);
    }
}
