namespace Sixfold.Engine;

/// <summary>What happens to a finished picture.</summary>
internal struct PictureEffects
{
    public float Glow, GlowSpread, GreyScale, Vignette;
    public BackgroundBlur? Blur;

    public readonly bool Any => Glow > 0 || GreyScale != 0 || Vignette > 0 || Blur is not null;

    /// <summary>Takes over what this camera asks for, where that is stronger.</summary>
    public void Add(Camera camera, PictureOptions options)
    {
        if (camera.Get<CameraEffects>() is { Enabled: true } effects)
        {
            if (options.HasGlow)
                (Glow, GlowSpread) = (Math.Max(Glow, effects.glow), Math.Max(GlowSpread, effects.glowSpread));
            if (Math.Abs(effects.greyScale) > Math.Abs(GreyScale))
                GreyScale = effects.greyScale;
            if (options.EffectDetail > Detail.Lowest)
                Vignette = Math.Max(Vignette, effects.vignette);
        }
        if (camera.Get<BackgroundBlur>() is { Enabled: true, strength: > 0 } blur)
            Blur = blur;
    }
}
