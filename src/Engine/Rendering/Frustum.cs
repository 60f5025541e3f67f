using System.Numerics;

namespace Sixfold.Engine;

/// <summary>What a camera or the sun can see: six planes that face inwards.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 left, right, bottom, top, near, far;

    /// <param name="matrix">From the world into a picture whose depth goes from 0 to 1.</param>
    public Frustum(in Matrix4x4 matrix)
    {
        var x = new Vector4(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
        var y = new Vector4(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
        var z = new Vector4(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        var w = new Vector4(matrix.M14, matrix.M24, matrix.M34, matrix.M44);
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, z, w - z);
    }

    /// <summary>False only when nothing of the box can be seen.</summary>
    public bool Sees(in Bounds box)
    {
        var center = box.Center;
        var half = box.Size / 2;
        return Touches(left, center, half) && Touches(right, center, half) && Touches(bottom, center, half)
            && Touches(top, center, half) && Touches(near, center, half) && Touches(far, center, half);
    }

    private static bool Touches(in Vector4 plane, in Vector3 center, in Vector3 half)
    {
        var normal = new Vector3(plane.X, plane.Y, plane.Z);
        return Vector3.Dot(normal, center) + plane.W + Vector3.Dot(Vector3.Abs(normal), half) >= 0;
    }
}
