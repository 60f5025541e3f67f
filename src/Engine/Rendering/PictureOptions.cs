namespace Sixfold.Engine;

/// <summary>What the player's machine can bear. May change at any time; the next frame follows.</summary>
public sealed class PictureOptions
{
    /// <summary>High: smooth edges, soft shadows, shine that mirrors the sky. Medium: shadows and shine. Low: shadows. Lowest: those of still things alone.</summary>
    public Detail ShaderDetail { get; set; } = Detail.High;

    /// <summary>Every step down halves the textures.</summary>
    public Detail TextureDetail { get; set; } = Detail.High;

    /// <summary>Every step down makes far things coarser, and leaves small ones out earlier.</summary>
    public Detail ModelDetail { get; set; } = Detail.High;

    /// <summary>Lowest draws no glow and half the particles.</summary>
    public Detail EffectDetail { get; set; } = Detail.High;

    /// <summary>Shadows that move, and lamps. Without it, things that never move keep theirs.</summary>
    public bool HasLiveLight { get; set; } = true;

    /// <summary>Size of the drawn picture to the window's. The interface stays sharp.</summary>
    public float RenderScale { get; set; } = 1;

    internal bool HasLiveShadows => HasLiveLight && ShaderDetail > Detail.Lowest;

    internal bool HasGlow => EffectDetail > Detail.Lowest;

    /// <summary>Until a driver refuses a picture with several samples a pixel.</summary>
    internal bool HasSamples { get; set; } = true;

    internal int Samples => ShaderDetail == Detail.High && HasSamples ? 4 : 0;

    /// <summary>The least size of a thing to the picture's height.</summary>
    internal float SmallestSize => ModelDetail switch { Detail.High => 0.002f, Detail.Medium => 0.005f, Detail.Low => 0.01f, _ => 0.016f };

    /// <summary>Pixels that may be missing from a thing in the distance.</summary>
    internal float Tolerance => ModelDetail switch { Detail.High => 0.7f, Detail.Medium => 1, Detail.Low => 1.4f, _ => 2 };

    internal ShaderFeatures Features
    {
        get
        {
            var features = ShaderFeatures.Shadows;
            if (ShaderDetail >= Detail.Medium) features |= ShaderFeatures.Shine;
            if (ShaderDetail == Detail.High) features |= ShaderFeatures.Reflections;
            if (ShaderDetail == Detail.High) features |= ShaderFeatures.SoftShadows;
            return features;
        }
    }
}
