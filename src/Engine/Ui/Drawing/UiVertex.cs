using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

[StructLayout(LayoutKind.Sequential)]
internal struct UiVertex
{
    public const int Size = 32;

    /// <summary>In the canvas's space: reference pixels of the screen, or units of a canvas in the world.</summary>
    public Vector3 Position;

    public Vector2 Uv;

    public byte R, G, B, A;

    /// <summary>Where in its object's rectangle, for effects; 0 to 65535 from the lower left.</summary>
    public ushort PartX, PartY;

    /// <summary>Page of the atlas; <see cref="AtlasSpot.OwnTexture"/> for a texture of its own.</summary>
    public byte Page;

    /// <summary>Index of the mask's area, 0 for none.</summary>
    public byte Clip;

    private readonly short unused;
}
