using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A world matrix as the shaders read it: what makes x, y and z of a point.</summary>
internal readonly struct ObjectRows(in Matrix4x4 m)
{
    public readonly Vector4 X = new(m.M11, m.M21, m.M31, m.M41);
    public readonly Vector4 Y = new(m.M12, m.M22, m.M32, m.M42);
    public readonly Vector4 Z = new(m.M13, m.M23, m.M33, m.M43);

    /// <summary>Mirrored things show their triangles the wrong way round.</summary>
    public readonly bool IsMirrored = m.GetDeterminant() < 0;

    public static ObjectRows Identity { get; } = new(Matrix4x4.Identity);

    /// <summary>The upright box in the world around one in the object's own space, with room on all sides.</summary>
    public Bounds Around(in Bounds box, float room)
    {
        var (center, half) = (new Vector4(box.Center, 1), new Vector4(box.Size / 2, 0));
        var middle = new Vector3(Vector4.Dot(X, center), Vector4.Dot(Y, center), Vector4.Dot(Z, center));
        var reach = new Vector3(Vector4.Dot(Vector4.Abs(X), half), Vector4.Dot(Vector4.Abs(Y), half), Vector4.Dot(Vector4.Abs(Z), half)) + new Vector3(room);
        return new Bounds(middle - reach, middle + reach);
    }
}
