/*
 * Makes a RodShape without reach, sized by the object's scale.
 */
using System.Numerics;

namespace Sixfold.Engine;

public sealed class SphereCollider : SolidCollider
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

    /// <summary>
    /// The largest axis counts: radius 0.5 at scale (1, 3, 2) gives 1.5.
    /// </summary>
    private protected override ColliderShape MakeShape(Vector3 size) =>
        new RodShape(this, Math.Max(Radius * Math.Max(size.X, Math.Max(size.Y, size.Z)), 0.0005f), 0);
}
