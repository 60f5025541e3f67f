using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Shows what lies below its object only inside its rectangle, and lets pointers reach it only there.</summary>
public sealed class Mask : Component
{
    /// <summary>How far the edge lies inside the rectangle: left, bottom, right, top.</summary>
    public Vector4 padding;

    /// <summary>Rounded corners; half the width makes a circle.</summary>
    public float cornerRadius;

    /// <summary>Width over which the edge fades, all round; a padding below 0 keeps a side out of it.</summary>
    public float softness;
}
