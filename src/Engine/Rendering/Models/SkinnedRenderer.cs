using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Draws one mesh of a model that hangs on bones. The bones are objects, and the mesh follows when they are moved.</summary>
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

    /// <summary>However the body bends, nothing of it gets much farther from its first bone than in the authored pose.</summary>
    internal override Bounds Reach
    {
        get
        {
            Prepare();
            if (skin is null || bones.Length == 0)
                return Bounds;
            var center = bones[0].Position;
            var reach = new Vector3(skin.Radius * 1.2f * Math.Abs(bones[0].WorldScale.Y));
            return new Bounds(center - reach, center + reach);
        }
    }

    /// <summary>Where a ray first meets what is drawn, however the body bends.</summary>
    /// <param name="from">Where the ray begins.</param>
    /// <param name="way">Where it goes, of length 1.</param>
    /// <param name="distance">Metres to look ahead at most, and then to the surface.</param>
    /// <param name="bone">What the surface follows there.</param>
    public bool TryMeet(Vector3 from, Vector3 way, ref float distance, [NotNullWhen(true)] out Transform? bone)
    {
        Prepare();
        bone = null;
        if (mesh is null || skin is null)
            return false;
        Span<Matrix4x4> poses = stackalloc Matrix4x4[bones.Length];
        Span<(Vector3 From, Vector3 Way)> rays = stackalloc (Vector3, Vector3)[bones.Length];
        for (var i = 0; i < poses.Length; i++)
        {
            poses[i] = skin.Rig.InverseBinds[i] * bones[i].WorldMatrix;
            if (Matrix4x4.Invert(poses[i], out var back))
                rays[i] = (Vector3.Transform(from, back), Vector3.Normalize(Vector3.TransformNormal(way, back)));
        }
        var corners = mesh.Vertices;
        var (indices, balls) = (mesh.Indices, mesh.Balls);
        for (var i = 0; i < balls.Length; i++)
        {
            // Most triangles are far off, which shows where they were made, too. Only the others need to be bent.
            ref readonly var ball = ref balls[i];
            ref readonly var ray = ref rays[ball.Joint];
            if (Vector3.Cross(ball.Center - ray.From, ray.Way).LengthSquared() > ball.Radius * ball.Radius)
                continue;
            var corner = corners[indices[i * 3]].Bend(poses);
            if (MeshSurface.Meets(from, way, corner, corners[indices[i * 3 + 1]].Bend(poses) - corner, corners[indices[i * 3 + 2]].Bend(poses) - corner, ref distance))
                bone = bones[ball.Joint];
        }
        return bone is not null;
    }

    internal override void Collect(DrawList list)
    {
        Prepare();
        if (mesh is null || skin is null || bones.Length == 0)
            return;
        var pose = list.Poses.PlaceOf(bones, skin.Rig);
        var middle = new Bounds(bones[0].Position, bones[0].Position);
        var fitting = list.Fit(mesh, middle, DrawList.ScaleOf(bones[0].WorldMatrix));
        if (list.IsForShadows)
        {
            list.AddShadow(fitting, partMaterials, ObjectRows.Identity, pose);
            return;
        }
        for (var i = 0; i < partMaterials.Length; i++)
            list.Add(fitting, i, partMaterials[i], ObjectRows.Identity, this, middle, pose);
        foreach (var coat in Coats)
            for (var i = 0; i < partMaterials.Length; i++)
                list.Add(fitting, i, coat, ObjectRows.Identity, this, middle, pose);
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
}
