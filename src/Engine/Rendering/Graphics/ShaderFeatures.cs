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

    /// <summary>Shine and reflections.</summary>
    Shine = 64,

    /// <summary>Only depth, for shadows.</summary>
    DepthOnly = 128,

    Transparent = 256,
}
