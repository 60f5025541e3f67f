namespace Sixfold.Engine;

/// <summary>The shape of a model. Bodies that move need a convex one.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Content path of a .glb file.</summary>
    [Authored]
    public CollisionMesh? Model { get; set; }

    /// <summary>Wraps the model tightly instead of following its hollows.</summary>
    [Authored]
    public bool Convex { get; set; }
}
