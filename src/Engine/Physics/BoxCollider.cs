using System.Numerics;

namespace Sixfold.Engine;

public sealed class BoxCollider : SolidCollider
{
    [Authored]
    public Vector3 Size
    {
        get;
        set
        {
            field = value;
            Reshape();
        }
    } = Vector3.One;

    // Flat boxes have no volume to weigh and no side to hit.
    private protected override ColliderShape MakeShape(Vector3 size) =>
        new BoxShape(this, Vector3.Max(Vector3.Abs(Size) * size / 2, new Vector3(0.0005f)));
}
