namespace Sixfold.Engine;

/// <summary>Turns a model into a template: every named part becomes an object that can be found, moved and added to.</summary>
internal static class ModelTemplate
{
    public static SceneObject Build(World world, Model model)
    {
        var root = new SceneObject(world, model.Name, isTemplate: true, isRect: false);
        var made = new Dictionary<ModelNode, SceneObject>();
        foreach (var node in model.Nodes)
        {
            var part = new SceneObject(world, node.Name, isTemplate: true, isRect: false);
            part.Transform.LocalPosition = node.Position;
            part.Transform.LocalRotation = node.Rotation;
            part.Transform.LocalScale = node.Scale;
            part.SetActive(!node.IsHidden);
            (node.Parent is null ? root : made[node.Parent]).Transform.Adopt(part.Transform);
            made.Add(node, part);
        }
        foreach (var node in model.Nodes)
        {
            if (node.Mesh is null)
                continue;
            MeshRenderer renderer = node.Skin is null ? new ModelRenderer() : new SkinnedRenderer();
            made[node].Attach(renderer);
            (renderer.Model, renderer.Part) = (model, node.Name);
            if (renderer is SkinnedRenderer skinned)
                skinned.bones = [.. node.Skin!.Rig.Joints.Select(joint => made[joint].Transform)];
        }
        return root;
    }
}
