using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Where something may be seen, in the canvas's space.</summary>
/// <param name="Box">Left, bottom, right and top of all masks together.</param>
/// <param name="Round">The nearest rounded or soft mask, whole.</param>
/// <param name="Radius">Of its corners.</param>
/// <param name="Softness">Over which its edge fades.</param>
internal readonly record struct ClipArea(Vector4 Box, Vector4 Round, float Radius, float Softness)
{
    private const float Far = 1e6f;

    public static ClipArea None => new(new Vector4(-Far, -Far, Far, Far), new Vector4(-Far, -Far, Far, Far), 0, 0);

    public bool IsSoft => Radius + Softness > 0;

    public bool IsEmpty => Box.X >= Box.Z || Box.Y >= Box.W;

    public bool Contains(Vector2 point) => point.X >= Box.X && point.Y >= Box.Y && point.X <= Box.Z && point.Y <= Box.W;

    public ClipArea Inside(Vector4 box, float radius, float softness)
    {
        var both = new Vector4(Math.Max(Box.X, box.X), Math.Max(Box.Y, box.Y), Math.Min(Box.Z, box.Z), Math.Min(Box.W, box.W));
        return radius > 0 || softness > 0 ? new ClipArea(both, box, radius, softness) : this with { Box = both };
    }
}
