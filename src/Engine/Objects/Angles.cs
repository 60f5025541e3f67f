using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Rotations and the degrees people write them in.</summary>
public static class Angles
{
    /// <summary>Degrees about x (pitch), y (yaw) and z (roll). Positive yaw turns left, positive pitch looks up.</summary>
    public static Quaternion ToRotation(Vector3 degrees) => Quaternion.CreateFromYawPitchRoll(
        float.DegreesToRadians(degrees.Y), float.DegreesToRadians(degrees.X), float.DegreesToRadians(degrees.Z));

    /// <summary>Each from -180 to 180.</summary>
    public static Vector3 FromRotation(Quaternion q)
    {
        var sinPitch = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        var pitch = MathF.Asin(sinPitch);
        float yaw, roll;
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            yaw = 2 * MathF.Atan2(q.Y, q.W);
            roll = 0;
        }
        else
        {
            yaw = MathF.Atan2(2 * (q.X * q.Z + q.W * q.Y), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            roll = MathF.Atan2(2 * (q.X * q.Y + q.W * q.Z), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new Vector3(float.RadiansToDegrees(pitch), float.RadiansToDegrees(yaw), float.RadiansToDegrees(roll));
    }

    /// <summary>The rotation whose forward (-Z) points along the direction.</summary>
    public static Quaternion LookRotation(Vector3 direction, Vector3 up)
    {
        var back = -Vector3.Normalize(direction);
        var right = Vector3.Cross(up, back);
        right = right.LengthSquared() < 1e-8f
            ? Vector3.Normalize(Vector3.Cross(MathF.Abs(back.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY, back))
            : Vector3.Normalize(right);
        var trueUp = Vector3.Cross(back, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            trueUp.X, trueUp.Y, trueUp.Z, 0,
            back.X, back.Y, back.Z, 0,
            0, 0, 0, 1));
    }
}
