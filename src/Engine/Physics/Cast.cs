using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A ray, or a line with a radius that is moved along a direction.</summary>
internal readonly record struct Cast(Vector3 End, Vector3 OtherEnd, float Radius, Vector3 Direction, float Length, int Mask, bool Triggers)
{
    public bool IsRay => Radius <= 0 && End == OtherEnd;
}
