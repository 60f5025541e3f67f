using System.Numerics;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Movement;

/// <summary>Movement on the wire: 24 bytes, while only the lowest seven flags are used. Angles take two each, speeds about three digits.</summary>
internal static class MovementWire
{
    private const float AngleStep = 360f / 65536f;

    /// <summary>Metres from the middle of the world; no map is nearly as large.</summary>
    private const float Farthest = 5000;

    public static void Write(WireWriter writer, in MovementState state)
    {
        writer.Vector(state.Position).Half(state.Velocity.X).Half(state.Velocity.Y).Half(state.Velocity.Z);
        writer.UShort(ToWire(state.Yaw)).UShort(ToWire(state.Pitch)).Count((int)state.Flags).Byte(state.Jump);
    }

    public static MovementState Read(ref WireReader reader) => new()
    {
        Position = reader.Vector(),
        Velocity = new Vector3(reader.Half(), reader.Half(), reader.Half()),
        Yaw = FromWire(reader.UShort()),
        Pitch = FromWire(reader.UShort()),
        Flags = (uint)reader.Count(),
        Jump = reader.Byte(),
    };

    /// <summary>
    /// The place is one on a map, and no number in it is infinite or none at all, which would spread through another client's physics.
    /// </summary>
    public static bool IsSound(ref WireReader reader)
    {
        var state = Read(ref reader);
        return float.IsFinite(state.Velocity.LengthSquared()) && state.Position.Length() < Farthest;
    }

    private static ushort ToWire(float degrees) => (ushort)(int)MathF.Round(MathF.IEEERemainder(degrees, 360) / AngleStep);

    /// <summary>From -180 to 180.</summary>
    private static float FromWire(ushort angle) => (short)angle * AngleStep;
}
