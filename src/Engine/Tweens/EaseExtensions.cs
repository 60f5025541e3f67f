namespace Sixfold.Engine;

public static class EaseExtensions
{
    /// <summary>The way done after a part of the time, both 0 to 1; exactly 0 at 0 and 1 at 1.</summary>
    public static float At(this Ease ease, float t)
    {
        if (t <= 0)
            return 0;
        if (t >= 1)
            return 1;
        return ease switch
        {
            Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
            Ease.OutSine => MathF.Sin(t * MathF.PI / 2),
            Ease.InOutSine => (1 - MathF.Cos(t * MathF.PI)) / 2,
            Ease.InQuad => t * t,
            Ease.OutQuad => Mirror(Ease.InQuad, t),
            Ease.InOutQuad => Both(Ease.InQuad, t),
            Ease.InCubic => t * t * t,
            Ease.OutCubic => Mirror(Ease.InCubic, t),
            Ease.InOutCubic => Both(Ease.InCubic, t),
            Ease.InQuart => t * t * t * t,
            Ease.OutQuart => Mirror(Ease.InQuart, t),
            Ease.InOutQuart => Both(Ease.InQuart, t),
            Ease.InExpo => MathF.Pow(2, 10 * (t - 1)),
            Ease.OutExpo => Mirror(Ease.InExpo, t),
            Ease.InOutExpo => Both(Ease.InExpo, t),
            Ease.InCirc => 1 - MathF.Sqrt(1 - t * t),
            Ease.OutCirc => Mirror(Ease.InCirc, t),
            Ease.InOutCirc => Both(Ease.InCirc, t),
            Ease.InBack => t * t * (2.70158f * t - 1.70158f),
            Ease.OutBack => Mirror(Ease.InBack, t),
            Ease.InOutBack => Both(Ease.InBack, t),
            Ease.InElastic => Mirror(Ease.OutElastic, t),
            Ease.OutElastic => MathF.Pow(2, -10 * t) * MathF.Sin((t * 10 - 0.75f) * 2 * MathF.PI / 3) + 1,
            Ease.InBounce => Mirror(Ease.OutBounce, t),
            Ease.OutBounce => Bounce(t),
            _ => t,
        };
    }

    private static float Mirror(Ease other, float t) => 1 - other.At(1 - t);

    private static float Both(Ease half, float t) => t < 0.5f ? half.At(t * 2) / 2 : 1 - half.At(2 - t * 2) / 2;

    private static float Bounce(float t)
    {
        const float strength = 7.5625f;
        return t switch
        {
            < 1 / 2.75f => strength * t * t,
            < 2 / 2.75f => strength * (t -= 1.5f / 2.75f) * t + 0.75f,
            < 2.5f / 2.75f => strength * (t -= 2.25f / 2.75f) * t + 0.9375f,
            _ => strength * (t -= 2.625f / 2.75f) * t + 0.984375f,
        };
    }
}
