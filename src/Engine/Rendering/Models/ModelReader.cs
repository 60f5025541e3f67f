using System.Numerics;
using System.Text.Json;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Sixfold.Engine;

/// <summary>Reads .glb files. One that can't be read is reported, and a striking box stands in its place.</summary>
internal sealed class ModelReader : ContentReader
{
    public override IReadOnlyList<string> Endings { get; } = [".glb"];

    public override object Decode(ContentFile file)
    {
        try
        {
            var root = ModelRoot.ParseGLB(file.ReadBytes(), new ReadSettings { Validation = ValidationMode.Skip });
            return Read(root, hasLevels: !IsHeadless);
        }
        catch (Exception error)
        {
            Log.Error($"The model {file.FullPath} can't be read: {error.Message}");
            return StandIn();
        }
    }

    public override Asset Finish(object decoded, ContentFile file) => (Model)decoded;

    private static Model StandIn() => Model.FromMesh(Shapes.Box(Vector3.One), new Material { Name = "Missing", BaseColor = new Color(1, 0, 0.7f), Glow = new Color(0.4f, 0, 0.3f) });

    /// <param name="root">What the file holds.</param>
    /// <param name="hasLevels">Also the coarser forms, which are only drawn.</param>
    private static Model Read(ModelRoot root, bool hasLevels)
    {
        var textures = new Dictionary<int, Texture>();
        var materials = new Dictionary<string, Material>();
        foreach (var material in root.LogicalMaterials)
            materials[SlotOf(material)] = MaterialReader.Read(material, textures);

        var order = new List<Node>();
        foreach (var node in root.LogicalNodes)
            if (node.VisualParent is null)
                AddWithChildren(node, order);
        var made = new Dictionary<int, ModelNode>();
        var nodes = new ModelNode[order.Count];
        for (var i = 0; i < nodes.Length; i++)
        {
            var place = order[i].LocalTransform.GetDecomposed();
            var parent = order[i].VisualParent is { } above ? made[above.LogicalIndex] : null;
            var matrix = Matrix4x4.CreateScale(place.Scale) * Matrix4x4.CreateFromQuaternion(place.Rotation) * Matrix4x4.CreateTranslation(place.Translation);
            nodes[i] = new ModelNode
            {
                Name = order[i].Name ?? $"Part{order[i].LogicalIndex}",
                Parent = parent,
                Position = place.Translation,
                Rotation = place.Rotation,
                Scale = place.Scale,
                IsHidden = order[i].Extras?["hidden"]?.GetValueKind() == JsonValueKind.True,
                ModelMatrix = parent is null ? matrix : matrix * parent.ModelMatrix,
            };
            made.Add(order[i].LogicalIndex, nodes[i]);
        }

        var meshes = new Dictionary<int, Mesh>();
        var rigs = new Dictionary<int, Rig>();
        for (var i = 0; i < nodes.Length; i++)
        {
            if (order[i].Mesh is not { } source)
                continue;
            if (!meshes.TryGetValue(source.LogicalIndex, out var mesh))
            {
                meshes.Add(source.LogicalIndex, mesh = MeshReader.Read(source, order[i].Skin is not null));
                if (hasLevels)
                    mesh.Levels = MeshSimplifier.Levels(mesh);
                if (hasLevels && !mesh.IsSkinned && !RenderModule.HasGraphicsCard)
                    mesh.CutIntoTiles();
                mesh.SortCorners();
            }
            nodes[i].Mesh = mesh;
            if (order[i].Skin is { } skin)
            {
                if (!rigs.TryGetValue(skin.LogicalIndex, out var rig))
                    rigs.Add(skin.LogicalIndex, rig = MeshReader.ReadRig(skin, made));
                nodes[i].Skin = MeshReader.ReadSkin(rig, mesh);
            }
            if (source.Primitives.Any(p => p.Material is null))
                materials.TryAdd("", Material.Default);
        }
        return new Model(nodes, materials, [.. root.LogicalAnimations.Select(a => MotionReader.Read(a, made))]);
    }

    internal static string SlotOf(SharpGLTF.Schema2.Material? material) => material is null ? "" : material.Name ?? $"Material{material.LogicalIndex}";

    private static void AddWithChildren(Node node, List<Node> order)
    {
        order.Add(node);
        foreach (var child in node.VisualChildren)
            AddWithChildren(child, order);
    }
}
