using System.Numerics;

namespace Sixfold.Engine;

/// <summary>One named place in a model's tree, as authored.</summary>
public sealed class ModelNode
{
    public required string Name { get; init; }

    /// <summary>Comes earlier in the model's list; null for a root.</summary>
    public ModelNode? Parent { get; init; }

    public required Vector3 Position { get; init; }

    public required Quaternion Rotation { get; init; }

    public required Vector3 Scale { get; init; }

    /// <summary>Clothes and the like that stay away until asked for: their objects start inactive.</summary>
    public bool IsHidden { get; init; }

    public Mesh? Mesh { get; internal set; }

    public Skin? Skin { get; internal set; }

    /// <summary>From the node's space into the model's.</summary>
    public Matrix4x4 ModelMatrix { get; internal set; }
}
