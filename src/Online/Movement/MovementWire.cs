using System.Numerics;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Movement;

/// <summary>Movement on the wire: about fifty bytes. Angles take two each, speeds and animation about three digits.</summary>
internal static class MovementWire
{
    private const float AngleStep = 360f / 65536f;

    /// <summary>Metres from the middle of the world; no map is nearly as large.</summary>
    private const float Farthest = 5000;

    public static void Write(WireWriter writer, in MovementState state)
    {
        writer.Vector(state.Position).Half(state.Velocity.X).Half(state.Velocity.Y).Half(state.Velocity.Z);
        writer.UShort(ToWire(state.Yaw)).UShort(ToWire(state.Pitch)).Int((int)state.Flags).Byte(state.Jump);
        foreach (var value in state.Values)
            writer.Half(value);
    }

    public static MovementState Read(ref WireReader reader)
    {
        var state = new MovementState
        {
            Position = reader.Vector(),
            Velocity = new Vector3(reader.Half(), reader.Half(), reader.Half()),
            Yaw = FromWire(reader.UShort()),
            Pitch = FromWire(reader.UShort()),
            Flags = (uint)reader.Int(),
            Jump = reader.Byte(),
        };
        for (var i = 0; i < MovementValues.Count; i++)
            state.Values[i] = reader.Half();

        return state;
    }

    /// <summary>
    /// The place is one on a map, and no number in it is infinite or none at all, which would spread through another client's physics.
    /// </summary>
    public static bool IsSound(ref WireReader reader)
    {
        var state = Read(ref reader);
        var sum = state.Position.LengthSquared() + state.Velocity.LengthSquared();
        foreach (var value in state.Values)
            sum += MathF.Abs(value);

        return float.IsFinite(sum) && state.Position.Length() < Farthest;
    }

    private static ushort ToWire(float degrees) => (ushort)(int)MathF.Round(MathF.IEEERemainder(degrees, 360) / AngleStep);

    /// <summary>From -180 to 180.</summary>
    private static float FromWire(ushort angle) => (short)angle * AngleStep;
}
