using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Takes quads in a graphic's own space and puts them onto the canvas, with whole pixels where the graphic stands upright, so
/// that edges and letters are sharp.
/// </summary>
internal sealed class MeshBuilder(Atlas atlas)
{
    /// <summary>Reference pixels.</summary>
    private const float WideGradient = 1000;

    private UiVertex[] vertices = new UiVertex[256];
    private int count;
    private Matrix4x4 matrix;
    private Vector2 scale;
    private Vector2 min;
    private Vector2 size;
    private bool isUpright;

    /// <summary>Upright, mirrored or turned by quarters: its edges can still meet whole pixels.</summary>
    private bool isSquare;

    private bool isSettled;

    public int Generation => atlas.Generation;

    /// <summary>Pixels per unit of the canvas.</summary>
    public float CanvasScale { get; set; } = 1;

    /// <summary>Takes places on the canvas from those in the world; identity over the screen.</summary>
    public Matrix4x4 FromWorld { get; set; } = Matrix4x4.Identity;

    /// <summary>False on canvases in the world, which never meet whole pixels.</summary>
    public bool MeetsPixels { get; set; } = true;

    public ReadOnlySpan<UiVertex> Vertices => vertices.AsSpan(0, count);

    public uint Texture { get; private set; }

    /// <summary>A bit for each <see cref="AtlasSpot.Page"/> that the corners read from.</summary>
    public int Pages { get; private set; }

    /// <summary>A small picture is stretched so wide that the steps between its tones can be seen.</summary>
    public bool HasWideGradient { get; private set; }

    public float GlyphScale { get; private set; }

    /// <summary>False when something near served instead of the exact size; it is built again when all stands still.</summary>
    public bool IsExact { get; private set; }

    public Atlas Atlas => atlas;

    public void Begin(Matrix4x4 place, RectTransform rect, bool settled, float lastGlyphScale)
    {
        matrix = MeetsPixels ? place : place * FromWorld;
        (count, Texture, Pages, HasWideGradient, IsExact, isSettled) = (0, 0, 0, false, true, settled);
        (min, size) = (rect.Min, Vector2.Max(rect.Size, new Vector2(0.001f)));
        isUpright = MeetsPixels && MathF.Abs(matrix.M12) < 1e-5f && MathF.Abs(matrix.M21) < 1e-5f && matrix.M11 > 0 && matrix.M22 > 0 && MathF.Abs(matrix.M13) < 1e-5f;
        isSquare = isUpright || (MeetsPixels && MathF.Abs(matrix.M13) + MathF.Abs(matrix.M23) < 1e-5f
            && (MathF.Abs(matrix.M12) + MathF.Abs(matrix.M21) < 1e-5f || MathF.Abs(matrix.M11) + MathF.Abs(matrix.M22) < 1e-5f));
        scale = new Vector2(new Vector3(matrix.M11, matrix.M12, matrix.M13).Length(), new Vector3(matrix.M21, matrix.M22, matrix.M23).Length()) * CanvasScale;
        // Letters in motion are stretched; drawing them anew for each size on the way would fill the atlas.
        var ratio = lastGlyphScale > 0 ? scale.Y / lastGlyphScale : 0;
        var keeps = !settled && ratio is > 0.7f and < 1.4f;
        GlyphScale = keeps ? lastGlyphScale : scale.Y;
        if (keeps && ratio != 1)
            IsExact = false;
    }

    /// <summary>The nearest place whose edges fall on whole pixels.</summary>
    public Vector2 Snap(Vector2 point)
    {
        if (!isSquare || scale.X == 0 || scale.Y == 0)
            return point;
        var offset = new Vector2(matrix.M41, matrix.M42) * CanvasScale;
        var (right, up) = (new Vector2(matrix.M11, matrix.M12) * CanvasScale / scale.X, new Vector2(matrix.M21, matrix.M22) * CanvasScale / scale.Y);
        var pixels = point.X * scale.X * right + point.Y * scale.Y * up + offset;
        var whole = new Vector2(MathF.Round(pixels.X), MathF.Round(pixels.Y)) - offset;
        return new Vector2(Vector2.Dot(whole, right), Vector2.Dot(whole, up)) / scale;
    }

    /// <summary>A length in whole pixels, at least one where there is any.</summary>
    public Vector2 SnapLength(Vector2 length)
    {
        var pixels = length * scale;
        return new Vector2(Whole(pixels.X), Whole(pixels.Y)) / Vector2.Max(scale, new Vector2(1e-6f));

        static float Whole(float value) => value <= 0 ? 0 : Math.Max(1, MathF.Round(value));
    }

    /// <summary>The sprite drawn for this size in the graphic's space.</summary>
    public AtlasSpot Find(Sprite sprite, Vector2 length)
    {
        var pixels = length * scale;
        if (pixels.X < 0.5f || pixels.Y < 0.5f)
            return default;
        var (width, height) = sprite.Source.PixelsFor(pixels);
        HasWideGradient |= Math.Min(length.X, length.Y) > WideGradient && pixels.X > 4 * width;
        var spot = atlas.Sprite(sprite.Source, width, height, isSettled);
        if (spot.Width != width || spot.Height != height)
            IsExact = false;
        return spot;
    }

    public void AddWhite(Vector2 from, Vector2 to, Color color)
    {
        var white = atlas.White;
        var middle = new Vector2(white.X + white.Width / 2, white.Y + white.Height / 2) / AtlasPage.Size;
        AddQuad(from, to, middle, middle, white.Page, color);
    }

    /// <summary>A part of a drawn sprite, in fractions from its lower left.</summary>
    public void AddPart(in AtlasSpot spot, Vector2 from, Vector2 to, Vector2 partFrom, Vector2 partTo, Color color)
    {
        if (spot.Width == 0 || to.X <= from.X || to.Y <= from.Y)
            return;
        if (!isSquare && spot.Page < AtlasSpot.OwnTexture)
            Widen(spot, ref from, ref to, ref partFrom, ref partTo);
        AddQuad(from, to, UvOf(spot, partFrom), UvOf(spot, partTo), spot.Page, color);
    }

    /// <summary>Takes the free pixel around the sprite into what is turned, which gives it smooth edges.</summary>
    private static void Widen(in AtlasSpot spot, ref Vector2 from, ref Vector2 to, ref Vector2 partFrom, ref Vector2 partTo)
    {
        var pixel = Vector2.One / new Vector2(spot.Width, spot.Height);
        var length = (to - from) / Vector2.Max(partTo - partFrom, pixel) * pixel;
        for (var axis = 0; axis < 2; axis++)
        {
            if (partFrom[axis] <= 0)
            {
                partFrom[axis] -= pixel[axis];
                from[axis] -= length[axis];
            }
            if (partTo[axis] >= 1)
            {
                partTo[axis] += pixel[axis];
                to[axis] += length[axis];
            }
        }
    }

    /// <summary>A triangle of a drawn sprite, or of plain colour; the corners are fractions of the area between two places.</summary>
    public void AddTriangle(in AtlasSpot spot, Vector2 from, Vector2 to, Vector2 a, Vector2 b, Vector2 c, Color color)
    {
        if (spot.Width == 0)
            return;
        Add(Vector2.Lerp(from, to, a), Uv(spot, a), spot.Page, color);
        Add(Vector2.Lerp(from, to, b), Uv(spot, b), spot.Page, color);
        Add(Vector2.Lerp(from, to, c), Uv(spot, c), spot.Page, color);
        Add(Vector2.Lerp(from, to, c), Uv(spot, c), spot.Page, color);

        Vector2 Uv(in AtlasSpot of, Vector2 part) => of == atlas.White ? UvOf(of, new Vector2(0.5f)) : UvOf(of, part);
    }

    public void AddPicture(IPicture picture, Vector2 from, Vector2 to, Vector4 part, Color color)
    {
        if (picture.TextureId == 0)
            return;
        Texture = picture.TextureId;
        var (low, high) = (part.Y, part.Y + part.W);
        if (!picture.IsBottomUp)
            (low, high) = (1 - low, 1 - high);
        AddQuad(Snap(from), Snap(to), new Vector2(part.X, low), new Vector2(part.X + part.Z, high), picture.IsBottomUp ? AtlasSpot.OwnTexture : AtlasSpot.PlainTexture, color);
    }

    /// <param name="foot">Where the glyph's line begins, in the graphic's space.</param>
    /// <param name="outline">Width of an outline drawn in the glyph's stead, in units.</param>
    public void AddGlyph(FontFace face, ushort glyph, Vector2 foot, float height, Color color, float outline = 0, bool isSlanted = false)
    {
        var pixels = height * GlyphScale;
        if (pixels < 1)
            return;
        var isExact = isUpright && GlyphScale == scale.Y && MathF.Abs(scale.X - scale.Y) < 0.001f;
        var step = 0;
        if (isExact)
        {
            var offset = new Vector2(matrix.M41, matrix.M42) * CanvasScale;
            var at = foot * scale + offset;
            var quarters = (int)MathF.Round(at.X * 4);
            var whole = quarters >> 2;
            step = quarters & 3;
            foot = (new Vector2(whole, MathF.Round(at.Y)) - offset) / scale;
        }
        var spot = atlas.Glyph(face, glyph, pixels, step, outline * GlyphScale);
        if (spot.Width == 0)
            return;
        var from = foot + new Vector2(spot.OffsetX, spot.OffsetY - spot.Height) / GlyphScale;
        var to = from + new Vector2(spot.Width, spot.Height) / GlyphScale;
        var slant = isSlanted ? 0.2f : 0;
        AddQuad(from, to, UvOf(spot, Vector2.Zero), UvOf(spot, Vector2.One), spot.Page, color, (from.Y - foot.Y) * slant, (to.Y - foot.Y) * slant);
    }

    /// <summary>Puts four copies in one colour behind all that was added.</summary>
    public void AddOutline(Outline outline, float alpha)
    {
        var own = count;
        if (vertices.Length < own * 5)
            Array.Resize(ref vertices, own * 5);
        vertices.AsSpan(0, own).CopyTo(vertices.AsSpan(own * 4));
        for (var copy = 0; copy < 4; copy++)
        {
            var way = outline.Distance * new Vector2(copy % 2 == 0 ? 1 : -1, copy / 2 == 0 ? 1 : -1);
            var shift = Vector3.TransformNormal(new Vector3(way, 0), matrix);
            for (var i = 0; i < own; i++)
            {
                var corner = vertices[own * 4 + i];
                corner.Position += shift;
                (corner.R, corner.G, corner.B, corner.A) = (Byte(outline.Color.R), Byte(outline.Color.G), Byte(outline.Color.B), Byte(outline.Color.A * alpha));
                vertices[own * copy + i] = corner;
            }
        }
        count = own * 5;
    }

    private Vector2 UvOf(in AtlasSpot spot, Vector2 part)
    {
        if (spot.Texture != 0)
            Texture = spot.Texture;
        return new Vector2(spot.X + part.X * spot.Width, spot.Y + (1 - part.Y) * spot.Height) / new Vector2(spot.TextureWidth, spot.TextureHeight);
    }

    private void AddQuad(Vector2 from, Vector2 to, Vector2 uvFrom, Vector2 uvTo, byte page, Color color, float shiftLow = 0, float shiftHigh = 0)
    {
        Add(new Vector2(from.X + shiftLow, from.Y), uvFrom, page, color);
        Add(new Vector2(to.X + shiftLow, from.Y), new Vector2(uvTo.X, uvFrom.Y), page, color);
        Add(new Vector2(to.X + shiftHigh, to.Y), uvTo, page, color);
        Add(new Vector2(from.X + shiftHigh, to.Y), new Vector2(uvFrom.X, uvTo.Y), page, color);
    }

    private void Add(Vector2 point, Vector2 uv, byte page, Color color)
    {
        if (count == vertices.Length)
            Array.Resize(ref vertices, count * 2);
        Pages |= 1 << page;
        var part = Vector2.Clamp((point - min) / size, Vector2.Zero, Vector2.One) * ushort.MaxValue;
        vertices[count++] = new UiVertex
        {
            Position = Vector3.Transform(new Vector3(point, 0), matrix),
            Uv = uv,
            R = Byte(color.R),
            G = Byte(color.G),
            B = Byte(color.B),
            A = Byte(color.A),
            PartX = (ushort)part.X,
            PartY = (ushort)part.Y,
            Page = page,
        };
    }

    private static byte Byte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
