using System.Numerics;

namespace Sixfold.Game.Combat;

/// <summary>A place of the level at which an ability begins or through which it leads.</summary>
public sealed class AbilityStartLocation
{
    /// <summary>For the feet, in the world.</summary>
    public Vector3 position;

    /// <summary>Which way to look there.</summary>
    public Quaternion rotation = Quaternion.Identity;

    /// <summary>Metres beside the place that still count as there.</summary>
    public float tolerance = 0.4f;

    /// <summary>Metres above and below it.</summary>
    public float heightTolerance = 1;

    /// <summary>Degrees to each side that still count as looking that way.</summary>
    public float angle = 180;

    /// <summary>Runs on the way there.</summary>
    public bool SpeedUp;

    public bool IsPositionValid(Vector3 at, bool isGrounded)
    {
        var off = at - position;
        return isGrounded && off.X * off.X + off.Z * off.Z <= tolerance * tolerance && MathF.Abs(off.Y) <= heightTolerance;
    }

    public bool IsRotationValid(Quaternion at) =>
        float.RadiansToDegrees(2 * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(at, rotation)), 0, 1))) <= angle;
}
