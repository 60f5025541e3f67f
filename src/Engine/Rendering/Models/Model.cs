using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// A .glb file: a tree of named parts with meshes, materials by slot, skins and clips. Used as a template
/// (<c>&lt;Use template="Models/Kit/Crate"/&gt;</c>) every part becomes an object; a <see cref="ModelRenderer"/> draws it as one.
/// </summary>
[ReadBy(typeof(ModelReader))]
public sealed class Model : Asset
{
    internal Model(ModelNode[] nodes, Dictionary<string, Material> materials, AnimationClip[] clips)
    {
        (Nodes, Materials, Clips) = (nodes, materials, clips);
        foreach (var node in nodes)
            if (node.Mesh is not null)
                Bounds = Bounds.With(node.Mesh.Bounds.Through(node.ModelMatrix));
    }

    /// <summary>Parents before their children.</summary>
    public IReadOnlyList<ModelNode> Nodes { get; }

    public IReadOnlyDictionary<string, Material> Materials { get; }

    public IReadOnlyList<AnimationClip> Clips { get; }

    /// <summary>Around all of it in its authored pose.</summary>
    public Bounds Bounds { get; }

    /// <summary>A mesh as the only part of a model.</summary>
    public static Model FromMesh(Mesh mesh, Material? material = null)
    {
        var node = new ModelNode { Name = mesh.Name, Position = Vector3.Zero, Rotation = Quaternion.Identity, Scale = Vector3.One, Mesh = mesh, ModelMatrix = Matrix4x4.Identity };
        var materials = new Dictionary<string, Material>();
        foreach (var part in mesh.Parts)
            materials[part.Slot] = material ?? Material.Default;
        return new Model([node], materials, []) { Name = mesh.Name };
    }

    public AnimationClip? FindClip(string name)
    {
        foreach (var clip in Clips)
            if (clip.Name == name)
                return clip;
        return null;
    }

    protected internal override void Release()
    {
        foreach (var node in Nodes)
            node.Mesh?.Release();
    }
}
