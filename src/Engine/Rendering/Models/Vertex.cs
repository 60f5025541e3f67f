using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>One corner as the graphics card reads it. Plain meshes leave the last two fields at 0.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
internal struct Vertex
{
    public Vector3 Position;

    /// <summary>Three times ten bits, signed.</summary>
    public uint Normal;

    /// <summary>From the upper left corner of the texture.</summary>
    public Vector2 Uv;

    /// <summary>Square roots of the light, and opacity, a byte each. What a solid thing lacks of opacity is how far wind moves it.</summary>
    public uint Color;

    /// <summary>Places in the skin's list, a byte each.</summary>
    public uint Joints;

    public uint Weights;

    public const int Size = 36;

    /// <summary>The joint that it follows most.</summary>
    public readonly int MainJoint
    {
        get
        {
            var main = 0;
            for (var i = 8; i < 32; i += 8)
                if (((Weights >> i) & 255) > ((Weights >> main) & 255))
                    main = i;
            return (int)((Joints >> main) & 255);
        }
    }

    /// <param name="poses">Where each joint takes what follows it.</param>
    public readonly Vector3 Bend(ReadOnlySpan<Matrix4x4> poses)
    {
        var place = Vector3.Zero;
        for (var (joints, weights) = (Joints, Weights); weights > 0; joints >>= 8, weights >>= 8)
            place += Vector3.Transform(Position, poses[(int)(joints & 255)]) * ((weights & 255) / 255f);
        return place;
    }

    public static uint Pack(Vector3 normal)
    {
        return Bits(normal.X) | (Bits(normal.Y) << 10) | (Bits(normal.Z) << 20);

        static uint Bits(float value) => (uint)(int)MathF.Round(Math.Clamp(value, -1, 1) * 511) & 1023;
    }

    public static uint PackLight(Vector4 light)
    {
        var roots = Vector4.SquareRoot(Vector4.Max(light, Vector4.Zero));
        return Pack(roots with { W = light.W });
    }

    public static uint Pack(Vector4 fractions)
    {
        var bytes = Vector4.Clamp(fractions, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)bytes.X | ((uint)bytes.Y << 8) | ((uint)bytes.Z << 16) | ((uint)bytes.W << 24);
    }
}
