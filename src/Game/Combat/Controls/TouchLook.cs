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

    protected override void OnEnable() => Show(0);

    protected override void OnFrame()
    {
        if (isWhole != World.Module<InputModule>().IsTouched)
            Show(FadeTime);
    }

    private void Show(float seconds)
    {
        isWhole = World.Module<InputModule>().IsTouched;
        Transform.TweenScale(isWhole ? 1 : signScale, seconds);
        group?.TweenAlpha(isWhole ? 1 : signAlpha, seconds);
    }
}
