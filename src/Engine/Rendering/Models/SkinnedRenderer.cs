using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Draws one mesh of a model that hangs on bones, which are objects: whoever moves them moves the mesh.</summary>
public sealed class SkinnedRenderer : MeshRenderer
{
    /// <summary>What the shaders have room for.</summary>
    internal const int MostBones = 128;

    /// <summary>In the order of the model's skin.</summary>
    [Authored]
    internal Transform[] bones = [];

    private Mesh? mesh;
    private Skin? skin;
    private Material[] partMaterials = [];
    private long poseFrame = -1;
    private int pose;

    public IReadOnlyList<Transform> Bones => bones;

    public override Bounds Bounds
    {
        get
        {
            Prepare();
            var all = new Bounds(Transform.Position, Transform.Position);
            if (skin is null || bones.Length == 0)
                return all;
            all = default;
            for (var i = 0; i < bones.Length; i++)
                if (!skin.Reaches[i].IsEmpty)
                    all = all.With(skin.Reaches[i].Through(bones[i].WorldMatrix));
            return all;
        }
    }

    internal override void Collect(DrawList list)
    {
        Prepare();
        if (mesh is null || skin is null || bones.Length == 0)
            return;
        if (poseFrame != list.Frame)
        {
            poseFrame = list.Frame;
            pose = WritePose(list.Poses);
        }
        var bounds = new Bounds(bones[0].Position, bones[0].Position);
        var fitting = list.Fit(mesh, bounds);
        if (list.IsForShadows)
        {
            list.AddShadow(fitting, partMaterials, ObjectRows.Identity, pose);
            return;
        }
        for (var i = 0; i < partMaterials.Length; i++)
            list.Add(fitting, i, partMaterials[i], ObjectRows.Identity, PackedRim, bounds, pose);
    }

    private protected override void Forget()
    {
        base.Forget();
        (mesh, skin) = (null, null);
    }

    private protected override void OnMaterialsChanged() => mesh = null;

    private void Prepare()
    {
        if (mesh is not null)
            return;
        var node = DrawnNodes().FirstOrDefault(n => n.Skin is not null);
        (mesh, skin) = (node?.Mesh, node?.Skin);
        partMaterials = mesh is null ? [] : [.. mesh.Parts.Select(p => MaterialOf(SlotIndex(p.Slot)))];
    }

    private int WritePose(UniformStream poses)
    {
        var rows = poses.Take(bones.Length * 3, out var offset);
        for (var i = 0; i < bones.Length; i++)
        {
            var matrix = skin!.InverseBinds[i] * bones[i].WorldMatrix;
            rows[i * 3] = new Vector4(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
            rows[i * 3 + 1] = new Vector4(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
            rows[i * 3 + 2] = new Vector4(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        }
        return offset;
    }
}
