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
}
