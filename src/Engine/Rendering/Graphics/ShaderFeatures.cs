namespace Sixfold.Engine;

/// <summary>What a program must be able to do. Each set in use is a program of its own, so that none pays for the others.</summary>
[Flags]
internal enum ShaderFeatures
{
    None = 0,

    /// <summary>Vertices follow bones.</summary>
    Skinned = 1,
    Textured = 2,

    /// <summary>Parts of the texture are holes.</summary>
    Cutout = 4,
    Shadows = 8,

    /// <summary>Shadow edges are soft.</summary>
    SoftShadows = 16,

    /// <summary>Lamps beside the sun.</summary>
    Lamps = 32,

    /// <summary>Light that glances off, of the sun and from around.</summary>
    Shine = 64,

    /// <summary>Only depth, for shadows.</summary>
    DepthOnly = 128,

    Transparent = 256,

    /// <summary>With shine: the sky is mirrored.</summary>
    Reflections = 512,

    /// <summary>Light has hardly a colour, and lit lamps of a showroom are mirrored instead of the sky, which stay with the viewer.</summary>
    OnShow = 1024,

    /// <summary>Vertices that lack opacity move in the wind.</summary>
    Wind = 2048,

    /// <summary>A light around the edges.</summary>
    Rim = 4096,
}
