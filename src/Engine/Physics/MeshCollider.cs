using System.Numerics;

namespace Sixfold.Engine;

/// <summary>The shape of a model. On a body that moves it is always convex.</summary>
public sealed class MeshCollider : Collider
{
    private CollisionMesh? model;
    private bool convex;

    /// <summary>Content path of a .glb file.</summary>
    [Authored]
    public CollisionMesh? Model
    {
        get => model;
        set
        {
            model = value;
            Reshape();
        }
    }

    /// <summary>Wraps the model tightly instead of following its hollows.</summary>
    [Authored]
    public bool Convex
    {
        get => convex;
        set
        {
            convex = value;
            Reshape();
        }
    }

    internal override void AddShapes(Vector3 scale, List<ColliderShape> into)
    {
        if (!model.Exists() || model.VertexSpan.Length < 3)
            return;
        if (convex || Body is not null || IsTrigger)
        {
            var points = new HashSet<Vector3>();
            var middle = Vector3.Zero;
            foreach (var vertex in model.VertexSpan)
                if (points.Add(vertex * scale))
                    middle += vertex * scale;
            into.Add(new HullShape(this, [.. points], middle / points.Count));
            return;
        }
        // A mirrored scale turns the faces inside out.
        var isMirrored = scale.X * scale.Y * scale.Z < 0;
        var vertices = model.VertexSpan;
        var indices = model.IndexSpan;
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var (a, b, c) = (vertices[indices[i]] * scale, vertices[indices[i + 1]] * scale, vertices[indices[i + 2]] * scale);
            if (Vector3.Cross(b - a, c - a).LengthSquared() > 1e-12f)
                into.Add(isMirrored ? new TriangleShape(this, a, c, b) : new TriangleShape(this, a, b, c));
        }
    }
}
