using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Draws a model, or one named part of it, as a rigid thing.</summary>
public sealed class ModelRenderer : MeshRenderer
{
    private Piece[]? pieces;
    private Bounds bounds;
    private int revision = -1;

    public override Bounds Bounds
    {
        get
        {
            Place();
            return bounds;
        }
    }

    /// <summary>Where a ray first meets what is drawn, whatever shape its colliders have.</summary>
    /// <param name="from">Where the ray begins.</param>
    /// <param name="way">Where it goes, of length 1.</param>
    /// <param name="distance">Metres to look ahead at most, and then to the surface.</param>
    /// <param name="normal">Of the surface, towards where the ray comes from.</param>
    /// <param name="hasBacks">Surfaces are met from behind, too, where they aren't drawn.</param>
    public bool TryMeet(Vector3 from, Vector3 way, ref float distance, out Vector3 normal, bool hasBacks = false)
    {
        Place();
        normal = default;
        var matrix = Transform.WorldMatrix;
        foreach (ref var piece in pieces.AsSpan())
        {
            var world = piece.Local * matrix;
            if (!Matrix4x4.Invert(world, out var own)
                || !piece.Mesh.Surface.TryMeet(Vector3.Transform(from, own), Vector3.TransformNormal(way, own), ref distance, out var met, hasBacks))
                continue;
            var corner = Vector3.Transform(met.A, world);
            normal = Vector3.Normalize(Vector3.Cross(Vector3.Transform(met.B, world) - corner, Vector3.Transform(met.C, world) - corner));
            if (Vector3.Dot(normal, way) > 0)
                normal = -normal;
        }
        return normal != Vector3.Zero;
    }

    internal override void Collect(DrawList list)
    {
        Place();
        foreach (ref var piece in pieces.AsSpan())
        {
            if (pieces!.Length > 1 && !list.Sees(piece.Bounds))
                continue;
            var mesh = list.Fit(piece.Mesh, piece.Bounds, piece.Scale);
            if (list.IsForShadows)
            {
                list.AddShadow(mesh, piece.Materials, piece.Rows);
                continue;
            }
            for (var i = 0; i < piece.Materials.Length; i++)
                list.Add(mesh, i, piece.Materials[i], piece.Rows, this, piece.Bounds);
            foreach (var coat in Coats)
                for (var i = 0; i < piece.Materials.Length; i++)
                    list.Add(mesh, i, coat, piece.Rows, this, piece.Bounds);
        }
    }

    private protected override void Forget()
    {
        base.Forget();
        pieces = null;
        revision = -1;
    }

    private protected override void OnMaterialsChanged() => Forget();

    /// <summary>Works out where its meshes are, if that changed.</summary>
    private void Place()
    {
        var transform = Transform;
        if (pieces is not null && revision == transform.Revision)
            return;
        pieces ??= [.. DrawnNodes().Select(MakePiece)];
        // Reading the matrix settles it; from here on a change raises the revision.
        var matrix = transform.WorldMatrix;
        revision = transform.Revision;
        bounds = default;
        foreach (ref var piece in pieces.AsSpan())
        {
            var world = piece.Local * matrix;
            piece.Rows = new ObjectRows(world);
            piece.Bounds = piece.Mesh.Bounds.Through(world);
            piece.Scale = DrawList.ScaleOf(world);
            bounds = bounds.With(piece.Bounds);
        }
        if (pieces.Length == 0)
            bounds = new Bounds(matrix.Translation, matrix.Translation);
    }

    private Piece MakePiece(ModelNode node) => new()
    {
        Mesh = node.Mesh!,
        Materials = [.. node.Mesh!.Parts.Select(p => MaterialOf(SlotIndex(p.Slot)))],
        // A part that is an object of its own stands where that object does.
        Local = Part.Length > 0 ? Matrix4x4.Identity : node.ModelMatrix,
    };

    private struct Piece
    {
        public Mesh Mesh;
        public Material[] Materials;
        public Matrix4x4 Local;
        public ObjectRows Rows;
        public Bounds Bounds;
        public float Scale;
    }
}
