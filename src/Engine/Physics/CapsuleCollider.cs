/*
 * Passes size changes on through Reshape and makes a rod whose radius follows the wider of the x
 * and z scales.
 */
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>An upright rod with round ends.</summary>
public sealed class CapsuleCollider : SolidCollider
{
    [Authored]
    public float Radius
    {
        get;
        set
        {
            field = value;
            Reshape();
        }
    } = 0.5f;

    /// <summary>From end to end, both round caps included.</summary>
    [Authored]
    public float Height
    {
        get;
        set
        {
            field = value;
            Reshape();
        }
    } = 2;

    private protected override ColliderShape MakeShape(Vector3 size)
    {
        var round = Math.Max(Radius * Math.Max(size.X, size.Z), 0.0005f);
        // Radius 0.5 and height 2 at scale 1 give 2 / 2 - 0.5 = 0.5; too small a height gives 0.
        return new RodShape(this, round, Math.Max(0, Height * size.Y / 2 - round));
    }
}
