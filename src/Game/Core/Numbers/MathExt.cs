using System.Numerics;

namespace Sixfold.Game.Core;

/// <summary>Angles in degrees. Only for whoever builds on the game, which itself uses <c>MathF.IEEERemainder</c>.</summary>
public static class MathExt
{
    /// <summary>The heading from one place to another, from +Z over +X: 0 to 360.</summary>
    public static float CalculateHorizontalAngle(Vector3 pos1, Vector3 pos2)
    {
        var (x, z) = (pos2.X - pos1.X, pos2.Z - pos1.Z);
        if (MathF.Abs(x) < 0.0001f)
            return z >= 0 ? 0 : 180;
        return float.RadiansToDegrees(MathF.Atan(-z / x)) + (x < 0 ? 270 : 90);
    }

    /// <summary>Positive when the turn from a to b goes about +Y.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b)
    {
        var cross = Vector3.Cross(a, b);
        var angle = float.RadiansToDegrees(MathF.Atan2(cross.Length(), Vector3.Dot(a, b)));
        return cross.Y < 0 ? -angle : angle;
    }

    /// <summary>The shorter way from one angle to another, -180 to 180.</summary>
    public static float GetDeltaAngle(float fromAngle, float toAngle)
    {
        var delta = (toAngle - fromAngle) % 360;
        return delta > 180 ? delta - 360 : delta < -180 ? delta + 360 : delta;
    }
}
