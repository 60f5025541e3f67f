using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Turns bodies, and tells where they look.</summary>
internal static class Facing
{
    /// <summary>Degrees a second. Faster turns don't look like those of a body.</summary>
    private const float TopSpeed = 400;

    /// <summary>Degrees between where the body looks and a way that has a length.</summary>
    public static float AngleTo(this Transform body, Vector3 way) =>
        float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(way), body.Forward), -1, 1)));

    /// <summary>Turns the body about the upright axis towards a place.</summary>
    /// <param name="body">The body to turn.</param>
    /// <param name="place">The place to look at.</param>
    /// <param name="haste">The share of what is missing that a second would turn, if it turned as in its first moment.</param>
    /// <param name="seconds">Time since the last call.</param>
    /// <returns>Degrees that were missing before this turn.</returns>
    public static float TurnTowards(this Transform body, Vector3 place, float haste, float seconds)
    {
        var way = place - body.Position;
        if (way.X * way.X + way.Z * way.Z < 1e-4f)
            return 0;
        var forward = body.Forward;
        var yaw = MathF.Atan2(-forward.X, -forward.Z);
        var missing = MathF.IEEERemainder(MathF.Atan2(-way.X, -way.Z) - yaw, MathF.Tau);
        var most = float.DegreesToRadians(TopSpeed) * seconds;
        body.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw + Math.Clamp(missing * Math.Min(haste * seconds, 1), -most, most));
        return float.RadiansToDegrees(MathF.Abs(missing));
    }
}
