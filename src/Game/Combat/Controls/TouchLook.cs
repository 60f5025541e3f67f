using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>The look of a control that fingers press. While keys and mouse are used it steps back to a small, pale sign with its key.</summary>
public sealed class TouchLook : Component
{
    private const float FadeTime = 0.25f;

    public CanvasGroup? group;

    /// <summary>Of the sign.</summary>
    public float signScale = 0.8f, signAlpha = 0.65f;

    private bool isWhole = true;

    private float Scale => isWhole ? 1 : signScale;

    private float Alpha => isWhole ? 1 : signAlpha;

    /// <summary>At once, and without the garbage of a movement: some controls come and go all match.</summary>
    protected override void OnEnable()
    {
        isWhole = World.Module<InputModule>().IsTouched;
        Transform.LocalScale = new Vector3(Scale);
        group?.Alpha = Alpha;
    }

    protected override void OnFrame()
    {
        if (isWhole == World.Module<InputModule>().IsTouched)
            return;
        isWhole = !isWhole;
        Transform.TweenScale(Scale, FadeTime);
        group?.TweenAlpha(Alpha, FadeTime);
    }
}
