using System.Runtime.InteropServices;
using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>One large texture, filled shelf by shelf.</summary>
internal sealed class AtlasPage : IDisposable
{
    /// <summary>
    /// Pixels each way. No power of two, as those of a sprite alone seldom are either: a software renderer finishes its programs anew
    /// for each kind of texture that it meets.
    /// </summary>
    public const int Size = 2040;

    private const int MinFilter = 0x2801;
    private const int MagFilter = 0x2800;
    private const int Linear = 0x2601;
    private const int WrapAcross = 0x2802;
    private const int WrapDown = 0x2803;
    private const int ClampToEdge = 0x812F;

    private readonly List<Shelf> shelves = [];
    private int top;

    public unsafe AtlasPage()
    {
        Texture = Rlgl.LoadTexture(null, Size, Size, PixelFormat.UncompressedR8G8B8A8, 1);
        Smooth(Texture);
    }

    public uint Texture { get; }

    public static void Smooth(uint texture)
    {
        Rlgl.TextureParameters(texture, MinFilter, Linear);
        Rlgl.TextureParameters(texture, MagFilter, Linear);
        Rlgl.TextureParameters(texture, WrapAcross, ClampToEdge);
        Rlgl.TextureParameters(texture, WrapDown, ClampToEdge);
    }

    /// <summary>A free place of this size; false when the page is full.</summary>
    public bool TryPlace(int width, int height, out int x, out int y)
    {
        // Heights in steps, so that shelves are shared by sizes that are nearly alike.
        var step = height <= 64 ? 4 : 16;
        var rounded = (height + step - 1) / step * step;
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            if (shelf.Height != rounded || shelf.Used + width > Size)
                continue;
            (x, y) = (shelf.Used, shelf.Top);
            shelves[i] = shelf with { Used = shelf.Used + width };
            return true;
        }
        (x, y) = (0, top);
        if (top + rounded > Size || width > Size)
            return false;
        Wipe(top, rounded);
        shelves.Add(new Shelf(top, rounded, width));
        top += rounded;
        return true;
    }

    public void Clear()
    {
        shelves.Clear();
        top = 0;
    }

    public void Dispose() => Rlgl.UnloadTexture(Texture);

    /// <summary>What lay there before, or nothing yet, would show at the edges of its next guests.</summary>
    private unsafe void Wipe(int from, int height)
    {
        var blank = NativeMemory.AllocZeroed((nuint)(height * Size), 4);
        Rlgl.UpdateTexture(Texture, 0, from, Size, height, PixelFormat.UncompressedR8G8B8A8, blank);
        NativeMemory.Free(blank);
    }

    private readonly record struct Shelf(int Top, int Height, int Used);
}
