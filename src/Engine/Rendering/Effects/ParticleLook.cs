/*
 * Holds two shared materials, built once; ParticleSystem draws with Spot when it has no material,
 * and Pixels paints that texture.
 */
namespace Sixfold.Engine;

/// <summary>Pictures that effects use when they name none.</summary>
internal static class ParticleLook
{
    private const int Size = 64;

    /// <summary>A soft round spot of light.</summary>
    public static Material Spot { get; } = new()
    {
        Name = "Spot",
        Shader = Shader.Unlit,
        IsTransparent = true,
        IsAdditive = true,
        IsDoubleSided = true,
        Texture = new Texture(Size, Size, Pixels()),
    };

    /// <summary>Plain colour, see-through.</summary>
    public static Material Plain { get; } = new() { Name = "Plain", Shader = Shader.Unlit, IsTransparent = true, IsDoubleSided = true };

    private static byte[] Pixels()
    {
        var pixels = new byte[Size * Size * 4];
        for (var i = 0; i < Size * Size; i++)
        {
            var (x, y) = ((i % Size + 0.5f) / Size * 2 - 1, (i / Size + 0.5f) / Size * 2 - 1);
            // 1 in the middle, 0 from the inscribed circle outwards, so the corners stay clear.
            var inside = Math.Max(0, 1 - MathF.Sqrt(x * x + y * y));
            pixels.AsSpan(i * 4, 3).Fill(255);
            // Smoothstep flattens the fade at both ends, hiding the rim: inside 0.5 gives 0.25 * 2
            // = 0.5, an alpha of 127.
            pixels[i * 4 + 3] = (byte)(255 * inside * inside * (3 - 2 * inside));
        }
        return pixels;
    }
}
