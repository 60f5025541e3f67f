/*
 * Turns a glTF material into the engine's own, where a channel that the source lacks leaves the
 * new material's defaults. Textures go through the caller's dictionary, keyed by image number, so
 * that materials read with the same one share them. Colours come in linear and leave on the sRGB
 * curve.
 */
using System.Numerics;
using SharpGLTF.Schema2;

namespace Sixfold.Engine;

internal static class MaterialReader
{
    public static Material Read(SharpGLTF.Schema2.Material source, Dictionary<int, Texture> textures)
    {
        // The slot name comes from the same call that names mesh parts, by which a renderer pairs
        // the two.
        var made = new Material
        {
            Name = ModelReader.SlotOf(source),
            IsDoubleSided = source.DoubleSided,
            IsTransparent = source.Alpha == AlphaMode.BLEND,
            IsCutout = source.Alpha == AlphaMode.MASK,
        };
        if (source.FindChannel("BaseColor") is { } baseColor)
        {
            made.BaseColor = FromLinear(baseColor.Color);
            if (baseColor.Texture?.PrimaryImage is { } image)
            {
                // An image that can't be decoded becomes white and is stored too, so it isn't
                // tried again.
                if (!textures.TryGetValue(image.LogicalIndex, out var texture))
                    textures.Add(image.LogicalIndex, texture = Texture.FromEncoded(image.Content.Content.Span, hasMipmaps: true) ?? Texture.White);
                texture.Repeats = true;
                made.Texture = texture;
            }
        }
        if (source.FindChannel("MetallicRoughness") is { } surface)
        {
            made.Metal = surface.GetFactor("MetallicFactor");
            made.Roughness = surface.GetFactor("RoughnessFactor");
        }
        if (source.FindChannel("Emissive") is { } glow)
        {
            made.Glow = FromLinear(glow.Color);
            made.GlowStrength = glow.Parameters.Any(p => p.Name == "EmissiveStrength") ? glow.GetFactor("EmissiveStrength") : 1;
        }
        return made;
    }

    /// <summary>
    /// Light of 0.5 becomes about 0.735; alpha passes unchanged.
    /// </summary>
    private static Color FromLinear(Vector4 light)
    {
        return new Color(Curve(light.X), Curve(light.Y), Curve(light.Z), light.W);

        static float Curve(float value) => value <= 0.0031308f ? value * 12.92f : 1.055f * MathF.Pow(value, 1 / 2.4f) - 0.055f;
    }
}
