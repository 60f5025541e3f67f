/*
 * Builds the mesh, the rig and the skin of a glTF model. Read joins a mesh's primitives into one
 * list of corners and one of indices, with a part for each primitive that has positions. ReadRig
 * keeps the joints in the skin's order, because the joint numbers that Read packs into the corners
 * point into it. ReadSkin takes a rig and a mesh and measures how far the corners reach from the
 * joints.
 */
using System.Numerics;

namespace Sixfold.Engine;

internal static class MeshReader
{
    public static Mesh Read(SharpGLTF.Schema2.Mesh source, bool isSkinned)
    {
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        var parts = new List<MeshPart>();
        foreach (var primitive in source.Primitives)
        {
            var positions = primitive.GetVertexAccessor("POSITION")?.AsVector3Array();
            if (positions is null)
                continue;
            var normals = primitive.GetVertexAccessor("NORMAL")?.AsVector3Array();
            var uvs = primitive.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
            var colors = primitive.GetVertexAccessor("COLOR_0")?.AsColorArray();
            var joints = isSkinned ? primitive.GetVertexAccessor("JOINTS_0")?.AsVector4Array() : null;
            var weights = isSkinned ? primitive.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array() : null;
            var (first, firstIndex) = (vertices.Count, indices.Count);
            // Without joints and weights, 0 and 255 hang a corner wholly on joint 0. Weights are
            // divided by their sum, so 2, 1, 1, 0 become 0.5, 0.25, 0.25, 0; the floor keeps a sum
            // of zero from dividing.
            for (var i = 0; i < positions.Count; i++)
                vertices.Add(new Vertex
                {
                    Position = positions[i],
                    Normal = Vertex.Pack(normals?[i] ?? Vector3.UnitY),
                    Uv = uvs?[i] ?? default,
                    Color = colors is null ? uint.MaxValue : Vertex.PackLight(colors[i]),
                    Joints = joints is null ? 0 : Vertex.Pack(joints[i] / 255),
                    Weights = weights is null ? 255 : Vertex.Pack(weights[i] / Math.Max(1e-6f, Vector4.Dot(weights[i], Vector4.One))),
                });
            // Each primitive counts its corners from zero: after 100 earlier corners, its triangle
            // 0, 1, 2 becomes 100, 101, 102.
            foreach (var (a, b, c) in primitive.GetTriangleIndices())
                indices.AddRange([first + a, first + b, first + c]);
            parts.Add(new MeshPart(ModelReader.SlotOf(primitive.Material), firstIndex, indices.Count - firstIndex));
        }
        return new Mesh(source.Name ?? "Mesh", [.. vertices], [.. indices], parts, isSkinned);
    }

    /// <summary>
    /// The nodes, keyed by their number in the file, must already hold each joint, or the lookup
    /// throws.
    /// </summary>
    public static Rig ReadRig(SharpGLTF.Schema2.Skin source, Dictionary<int, ModelNode> nodes)
    {
        var count = source.JointsCount;
        if (count > SkinnedRenderer.MostBones)
            throw new ContentException($"a skin has at most {SkinnedRenderer.MostBones} bones, this one {count}.");
        var joints = new ModelNode[count];
        var binds = new Matrix4x4[count];
        for (var i = 0; i < count; i++)
        {
            var (joint, bind) = source.GetJoint(i);
            (joints[i], binds[i]) = (nodes[joint.LogicalIndex], bind);
        }
        return new Rig(joints, binds);
    }

    public static Skin ReadSkin(Rig rig, Mesh mesh)
    {
        var reaches = new Bounds[rig.Joints.Length];
        var radius = 0f;
        foreach (var vertex in mesh.Vertices)
        {
            // Measured from joint 0 in the bind pose, whatever joints the corner follows.
            radius = Math.Max(radius, Vector3.Transform(vertex.Position, rig.InverseBinds[0]).Length());
            for (var i = 0; i < 4; i++)
            {
                var joint = (int)((vertex.Joints >> (i * 8)) & 255);
                // A byte of 64 is about a quarter of the whole weight; weaker pulls don't widen a
                // joint's reach, nor do numbers beyond the rig.
                if (((vertex.Weights >> (i * 8)) & 255) < 64 || joint >= reaches.Length)
                    continue;
                var place = Vector3.Transform(vertex.Position, rig.InverseBinds[joint]);
                reaches[joint] = reaches[joint].With(new Bounds(place, place));
            }
        }
        return new Skin(rig, reaches, radius);
    }
}
