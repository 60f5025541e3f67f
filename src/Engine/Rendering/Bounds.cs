/*
 * Keeps two corners and a flag that tells an empty box from one of zero size. Of builds a box from
 * points, With joins two, Through carries one into another space; they return new values and pass
 * emptiness on.
 */
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>An upright box. The default one holds nothing.</summary>
public struct Bounds(Vector3 min, Vector3 max)
{
    /// <summary>
    /// Set only when the constructor runs; default skips it and so stays empty, while a single
    /// point still counts as filled.
    /// </summary>
    private readonly bool isFilled = true;

    public Vector3 Min { get; private set; } = min;

    public Vector3 Max { get; private set; } = max;

    public readonly bool IsEmpty => !isFilled;

    public readonly Vector3 Center => (Min + Max) / 2;

    public readonly Vector3 Size => Max - Min;

    /// <summary>From the centre to a corner.</summary>
    public readonly float Radius => Size.Length() / 2;

    public static Bounds Of(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty)
            return default;
        // Starting at a real point keeps the origin out of the box.
        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return new Bounds(min, max);
    }

    /// <summary>Around both.</summary>
    public readonly Bounds With(Bounds other) =>
        IsEmpty ? other : other.IsEmpty ? this : new Bounds(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The upright box around the turned one.</summary>
    public readonly Bounds Through(in Matrix4x4 matrix)
    {
        if (IsEmpty)
            return this;
        var center = Vector3.Transform(Center, matrix);
        var half = Size / 2;
        // Absolute values add up the farthest reach on an axis whatever the signs: half sizes (1,
        // 2, 3) turned 90° about Z reach (2, 1, 3).
        var reach = new Vector3(
            Math.Abs(matrix.M11) * half.X + Math.Abs(matrix.M21) * half.Y + Math.Abs(matrix.M31) * half.Z,
            Math.Abs(matrix.M12) * half.X + Math.Abs(matrix.M22) * half.Y + Math.Abs(matrix.M32) * half.Z,
            Math.Abs(matrix.M13) * half.X + Math.Abs(matrix.M23) * half.Y + Math.Abs(matrix.M33) * half.Z);
        return new Bounds(center - reach, center + reach);
    }
}
