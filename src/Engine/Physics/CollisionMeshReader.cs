using System.Numerics;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Sixfold.Engine;

internal sealed class CollisionMeshReader : ContentReader
{
    public override IReadOnlyList<string> Endings { get; } = [".glb"];

    public override object Decode(ContentFile file)
    {
        var root = ModelRoot.ParseGLB(file.ReadBytes(), new ReadSettings { Validation = ValidationMode.Skip });
        var vertices = new List<Vector3>();
        var indices = new List<int>();
        foreach (var node in root.LogicalNodes)
            foreach (var part in node.Mesh?.Primitives ?? [])
            {
                var first = vertices.Count;
                var place = node.WorldMatrix;
                foreach (var point in part.GetVertexAccessor("POSITION").AsVector3Array())
                    vertices.Add(Vector3.Transform(point, place));
                foreach (var (a, b, c) in part.GetTriangleIndices())
                    indices.AddRange([first + a, first + b, first + c]);
            }
        return new CollisionMesh([.. vertices], [.. indices]);
    }

    public override Asset Finish(object decoded, ContentFile file) => (CollisionMesh)decoded;
}
