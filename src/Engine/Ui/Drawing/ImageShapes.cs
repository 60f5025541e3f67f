using System.Numerics;

namespace Sixfold.Engine;

/// <summary>The quads of an <see cref="Image"/> of each kind.</summary>
internal static class ImageShapes
{
    private const int MostTiles = 64;

    /// <summary>Eighths of the way round where the hand passes a corner.</summary>
    private static readonly float[] Corners = [0.125f, 0.375f, 0.625f, 0.875f];

    public static void Build(Image image, MeshBuilder mesh)
    {
        var (min, max) = (mesh.Snap(image.Rect.Min), mesh.Snap(image.Rect.Max));
        if (max.X <= min.X || max.Y <= min.Y)
            return;
        if (image.KeepsShape && image.Sprite is { } shaped)
            (min, max) = Fit(shaped.Size, min, max, mesh);
        switch (image.Kind)
        {
            case ImageKind.Sliced when image.Sprite is { } sprite:
                Slice(image, sprite, mesh, min, max);
                break;
            case ImageKind.Tiled when image.Sprite is { } sprite:
                Tile(image, sprite, mesh, min, max);
                break;
            case ImageKind.Filled:
                Fill(image, mesh, min, max);
                break;
            default:
                if (image.Sprite is { } whole)
                    mesh.AddPart(mesh.Find(whole, max - min), min, max, Vector2.Zero, Vector2.One, image.ShownColor);
                else
                    mesh.AddWhite(min, max, image.ShownColor);
                break;
        }
    }

    private static (Vector2 Min, Vector2 Max) Fit(Vector2 shape, Vector2 min, Vector2 max, MeshBuilder mesh)
    {
        var room = max - min;
        var factor = Math.Min(room.X / Math.Max(0.01f, shape.X), room.Y / Math.Max(0.01f, shape.Y));
        var size = mesh.SnapLength(shape * factor);
        var from = mesh.Snap(min + (room - size) / 2);
        return (from, from + size);
    }

    private static void Slice(Image image, Sprite sprite, MeshBuilder mesh, Vector2 min, Vector2 max)
    {
        var low = new Vector2(image.Border.X, image.Border.Y) * image.BorderScale;
        var high = new Vector2(image.Border.Z, image.Border.W) * image.BorderScale;
        // A rectangle smaller than its borders shrinks them, both ways alike, so that round ends stay round.
        var room = (max - min) / Vector2.Max(low + high, new Vector2(0.01f));
        var factor = Math.Min(1, Math.Min(room.X, room.Y));
        (low, high) = (mesh.SnapLength(low * factor), mesh.SnapLength(high * factor));
        var size = mesh.SnapLength(sprite.Size * image.BorderScale * factor);
        var spot = mesh.Find(sprite, size);
        Span<Vector2> places = [min, min + low, Vector2.Max(min + low, max - high), max];
        Span<Vector2> parts = [Vector2.Zero, low / size, Vector2.One - high / size, Vector2.One];
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                mesh.AddPart(
                    spot,
                    new Vector2(places[x].X, places[y].Y), new Vector2(places[x + 1].X, places[y + 1].Y),
                    new Vector2(parts[x].X, parts[y].Y), new Vector2(parts[x + 1].X, parts[y + 1].Y),
                    image.ShownColor);
    }

    private static void Tile(Image image, Sprite sprite, MeshBuilder mesh, Vector2 min, Vector2 max)
    {
        var size = mesh.SnapLength(sprite.Size * image.BorderScale);
        if (size.X <= 0 || size.Y <= 0)
            return;
        var spot = mesh.Find(sprite, size);
        var columns = Math.Min(MostTiles, (int)MathF.Ceiling((max.X - min.X) / size.X - 0.001f));
        var rows = Math.Min(MostTiles, (int)MathF.Ceiling((max.Y - min.Y) / size.Y - 0.001f));
        for (var y = 0; y < rows; y++)
            for (var x = 0; x < columns; x++)
            {
                var from = min + size * new Vector2(x, y);
                var to = Vector2.Min(from + size, max);
                mesh.AddPart(spot, from, to, Vector2.Zero, (to - from) / size, image.ShownColor);
            }
    }

    private static void Fill(Image image, MeshBuilder mesh, Vector2 min, Vector2 max)
    {
        var amount = image.FillAmount;
        if (amount <= 0)
            return;
        var spot = image.Sprite is { } sprite ? mesh.Find(sprite, max - min) : mesh.Atlas.White;
        if (image.Fill is FillKind.Clockwise or FillKind.CounterClockwise)
        {
            Turn(image, mesh, spot, min, max, amount);
            return;
        }
        var (from, to) = image.Fill switch
        {
            FillKind.FromRight => (new Vector2(1 - amount, 0), Vector2.One),
            FillKind.FromBottom => (Vector2.Zero, new Vector2(1, amount)),
            FillKind.FromTop => (new Vector2(0, 1 - amount), Vector2.One),
            _ => (Vector2.Zero, new Vector2(amount, 1)),
        };
        var (start, end) = (Vector2.Lerp(min, max, from), Vector2.Lerp(min, max, to));
        if (image.Sprite is null)
            mesh.AddWhite(start, end, image.ShownColor);
        else
            mesh.AddPart(spot, start, end, from, to, image.ShownColor);
    }

    private static void Turn(Image image, MeshBuilder mesh, in AtlasSpot spot, Vector2 min, Vector2 max, float amount)
    {
        var at = 0f;
        for (var i = 0; i <= Corners.Length && at < amount; i++)
        {
            var next = Math.Min(amount, i < Corners.Length ? Corners[i] : 1);
            mesh.AddTriangle(spot, min, max, new Vector2(0.5f), OnEdge(at, image.Fill), OnEdge(next, image.Fill), image.ShownColor);
            at = next;
        }
    }

    /// <summary>Where a hand that has gone so far round from the top meets the edge.</summary>
    private static Vector2 OnEdge(float turn, FillKind kind)
    {
        var (x, y) = MathF.SinCos(turn * MathF.Tau);
        if (kind == FillKind.CounterClockwise)
            x = -x;
        return new Vector2(x, y) / Math.Max(MathF.Abs(x), MathF.Abs(y)) / 2 + new Vector2(0.5f);
    }
}
