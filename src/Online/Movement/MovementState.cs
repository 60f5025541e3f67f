using System.Numerics;

namespace Sixfold.Online.Movement;

/// <summary>How a character stands and moves at one moment.</summary>
public struct MovementState
{
    public Vector3 Position;

    /// <summary>Metres per second.</summary>
    public Vector3 Velocity;

    /// <summary>Degrees; positive turns left, seen from above.</summary>
    public float Yaw;

    /// <summary>Degrees; positive looks up.</summary>
    public float Pitch;

    /// <summary>Anything that is either on or off, such as crouching; the caller gives the bits their meaning. The highest one can't travel.</summary>
    public uint Flags;

    /// <summary>Raise it by one when the character is put somewhere else, so that others don't see it slide there.</summary>
    public byte Jump;
}
