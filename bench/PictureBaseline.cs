using System.Numerics;
using Raylib_cs;
using Sixfold.Engine;

namespace Sixfold.Bench;

/// <summary>What a camera sees, drawn by the window library's own means: one call after the other.</summary>
internal sealed class PictureBaseline
{
    private readonly List<(Raylib_cs.Mesh Mesh, Matrix4x4 Place)> meshes = [];
    private readonly Raylib_cs.Material material = Raylib.LoadMaterialDefault();
    private readonly Camera3D eye;

    public PictureBaseline(World world, Camera camera)
    {
        var transform = camera.Transform;
        eye = new Camera3D(transform.Position, transform.Position + transform.Forward, Vector3.UnitY, camera.fieldOfView, CameraProjection.Perspective);
        var uploaded = new Dictionary<Sixfold.Engine.Mesh, Raylib_cs.Mesh>();
        foreach (var renderer in world.FindAll<MeshRenderer>())
            foreach (var node in renderer.Model!.Nodes)
            {
                if (node.Mesh is not { } mesh || (renderer.Part.Length > 0 && renderer.Part != node.Name) || !IsSeen(camera, renderer.Bounds))
                    continue;
                if (!uploaded.TryGetValue(mesh, out var copy))
                    uploaded.Add(mesh, copy = Upload(mesh));
                meshes.Add((copy, Matrix4x4.Transpose(renderer.Part.Length > 0 ? renderer.Transform.WorldMatrix : node.ModelMatrix * renderer.Transform.WorldMatrix)));
            }
    }

    public void Draw(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Raylib_cs.Color.SkyBlue);
            Raylib.BeginMode3D(eye);
            foreach (var (mesh, place) in meshes)
                Raylib.DrawMesh(mesh, material, place);
            Raylib.EndMode3D();
            Raylib.EndDrawing();
        }
    }

    public void DrawNothing(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Raylib_cs.Color.SkyBlue);
            Raylib.EndDrawing();
        }
    }

    private static bool IsSeen(Camera camera, Bounds bounds)
    {
        for (var i = 0; i < 8; i++)
        {
            var corner = new Vector3((i & 1) == 0 ? bounds.Min.X : bounds.Max.X, (i & 2) == 0 ? bounds.Min.Y : bounds.Max.Y, (i & 4) == 0 ? bounds.Min.Z : bounds.Max.Z);
            var at = camera.WorldToViewport(corner);
            if (at is { X: >= 0 and <= 1, Y: >= 0 and <= 1, Z: > 0 })
                return true;
        }
        return false;
    }

    private static Raylib_cs.Mesh Upload(Sixfold.Engine.Mesh source)
    {
        var mesh = new Raylib_cs.Mesh { VertexCount = source.Positions.Length, TriangleCount = source.Indices.Length / 3 };
        mesh.AllocVertices();
        mesh.AllocNormals();
        mesh.AllocColors();
        mesh.AllocIndices();
        source.Positions.CopyTo(mesh.VerticesAs<Vector3>());
        mesh.ColorsAs<Raylib_cs.Color>().Fill(Raylib_cs.Color.Beige);
        mesh.NormalsAs<Vector3>().Fill(Vector3.UnitY);
        var indices = mesh.IndicesAs<ushort>();
        for (var i = 0; i < source.Indices.Length; i++)
            indices[i] = (ushort)source.Indices[i];
        Raylib.UploadMesh(ref mesh, false);
        return mesh;
    }
}
