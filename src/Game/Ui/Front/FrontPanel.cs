using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Something in the <see cref="FrontLayer"/>. Its root fills the screen and catches what would go past it.</summary>
public abstract class FrontPanel : DIBehaviour
{
    /// <summary>Seconds.</summary>
    private const float FadeDuration = 0.16f;

    public CanvasGroup? canvasGroup;

    public bool IsClosing { get; private set; }

    /// <summary>For what Escape and a click beside it do here, usually the same as the button that leaves.</summary>
    public virtual void OnEscape()
    {
    }

    /// <summary>For what Enter does here, where the button in amber costs nothing.</summary>
    public virtual void OnEnter()
    {
    }

    /// <summary>Takes no input any more, fades and goes.</summary>
    protected void Close()
    {
        if (IsClosing)
            return;
        IsClosing = true;
        canvasGroup?.Interactable = false;
        StartRoutine(FadeOut());
    }

    protected override void OnEnable() => StartRoutine(FadeIn());

    protected override void OnDestroy()
    {
        Transform.Parent?.Get<FrontLayer>()?.Remove(this);
        base.OnDestroy();
    }

    // By real time, as the game may stand still behind it.
    private IEnumerator FadeIn()
    {
        for (var time = 0f; time < FadeDuration && !IsClosing; time += World.Clock.UnscaledDelta)
        {
            canvasGroup?.Alpha = Curve.Out.Evaluate(time / FadeDuration);
            yield return null;
        }
        if (!IsClosing)
            canvasGroup?.Alpha = 1;
    }

    private IEnumerator FadeOut()
    {
        for (var time = 0f; time < FadeDuration; time += World.Clock.UnscaledDelta)
        {
            canvasGroup?.Alpha = 1 - time / FadeDuration;
            yield return null;
        }
        Owner.Destroy();
    }
}
