using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Sixfold.Engine;

/// <summary>
/// How far one sees in each small square of a picture that is being drawn: a box that lies farther off in all of its squares is hidden.
/// Where software stands in for a graphics card, asking costs less than drawing hidden things.
/// </summary>
internal sealed unsafe class Outlook
{
    /// <summary>Pixels of a square's side.</summary>
    private const int Side = 8;

    /// <summary>Depth that rounding may cost.</summary>
    private const float Slack = 2e-6f;

    private uint[] depths = [];
    private uint[] deepest = [];
    private float[] farthest = [];
    private Matrix4x4 matrix, nextMatrix;
    private Vector2 nextSize;
    private int width, height, columns;

    /// <summary>A new picture begins. Until <see cref="Read"/>, answers are those of the last one.</summary>
    /// <param name="view">From the world into the picture, with depth from 0 to 1.</param>
    /// <param name="size">Pixels.</param>
    public void Begin(in Matrix4x4 view, Vector2 size)
    {
        nextMatrix = view;
        nextSize = size;
    }

    /// <summary>Takes in what has been drawn so far into the picture, which is bound.</summary>
    public void Read()
    {
        matrix = nextMatrix;
        (width, height) = ((int)nextSize.X, (int)nextSize.Y);
        columns = (width + Side - 1) / Side;
        var rows = (height + Side - 1) / Side;
        var stride = columns * Side;
        if (deepest.Length != stride || farthest.Length != columns * rows)
            (depths, deepest, farthest) = (new uint[stride * rows * Side], new uint[stride], new float[columns * rows]);
        Gl.PixelStorei(Gl.PackRowLength, stride);
        fixed (uint* start = depths)
            Gl.ReadPixels(0, 0, width, height, Gl.DepthComponent, Gl.UnsignedInt, start);
        Gl.PixelStorei(Gl.PackRowLength, 0);
        for (var row = 0; row < rows; row++)
        {
            Array.Clear(deepest);
            var most = MemoryMarshal.Cast<uint, Vector<uint>>(deepest.AsSpan());
            for (var y = row * Side; y < Math.Min(height, (row + 1) * Side); y++)
            {
                var line = MemoryMarshal.Cast<uint, Vector<uint>>(depths.AsSpan(y * stride, stride));
                for (var i = 0; i < line.Length; i++)
                    most[i] = Vector.Max(most[i], line[i]);
            }
            for (var column = 0; column < columns; column++)
            {
                var all = 0u;
                foreach (var depth in deepest.AsSpan(column * Side, Side))
                    all = Math.Max(all, depth);
                farthest[row * columns + column] = all / (float)uint.MaxValue + Slack;
            }
        }
    }

    /// <summary>True only when nothing can be seen of what lies there in the picture that was taken.</summary>
    /// <param name="edges">Lowest x and y in pixels, then the highest, negative.</param>
    /// <param name="near">Its least depth.</param>
    public bool Hides(in Vector128<float> edges, float near)
    {
        if (width == 0)
            return false;
        var (left, right) = ((int)Math.Max(0, edges[0]) / Side, (int)Math.Min(width - 1, -edges[2]) / Side);
        var (bottom, top) = ((int)Math.Max(0, edges[1]) / Side, (int)Math.Min(height - 1, -edges[3]) / Side);
        for (var row = bottom; row <= top; row++)
            for (var column = left; column <= right; column++)
                if (farthest[row * columns + column] >= near)
                    return false;
        return true;
    }

    /// <summary>True only when nothing in the box can be seen from where the picture was taken, as far as the picture reaches.</summary>
    public bool Hides(in Bounds box)
    {
        if (width == 0)
            return false;
        var (low, high, near) = (new Vector2(float.MaxValue), new Vector2(float.MinValue), 1f);
        for (var i = 0; i < 8; i++)
        {
            var corner = new Vector4((i & 1) == 0 ? box.Min.X : box.Max.X, (i & 2) == 0 ? box.Min.Y : box.Max.Y, (i & 4) == 0 ? box.Min.Z : box.Max.Z, 1);
            var at = Vector4.Transform(corner, matrix);
            if (at.Z <= 0 || at.W <= 0)
                return false;
            var place = new Vector2(at.X, at.Y) / at.W;
            (low, high, near) = (Vector2.Min(low, place), Vector2.Max(high, place), Math.Min(near, at.Z / at.W));
        }
        var size = new Vector2(width, height) / 2;
        (low, high) = ((low + Vector2.One) * size - Vector2.One, (high + Vector2.One) * size + Vector2.One);
        if (high.X < 0 || high.Y < 0 || low.X >= width || low.Y >= height)
            return false;
        var (left, right) = ((int)Math.Max(0, low.X) / Side, (int)Math.Min(width - 1, high.X) / Side);
        var (bottom, top) = ((int)Math.Max(0, low.Y) / Side, (int)Math.Min(height - 1, high.Y) / Side);
        for (var row = bottom; row <= top; row++)
            foreach (var depth in farthest.AsSpan(row * columns + left, right - left + 1))
                if (depth >= near)
                    return false;
        return true;
    }
}
