using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The card of a lesson: it comes in, is ticked off and slides away.</summary>
public sealed class StepInfoItem : DIBehaviour
{
    public Color inProgressColor, doneColor;

    /// <summary>Shown on what is done.</summary>
    public SceneObject? arrow;

    public Label? title, description;
    public Image? background;
    public CanvasGroup? canvasGroup;
    public float fadeInDuration = 0.25f, fadeInPause = 0.6f;

    /// <summary>Local x to which a done card goes.</summary>
    public float doneSlideVaue = -765;

    public float doneSlideDuration = 0.3f, donePause = 0.4f;

    /// <summary>Local x at which it is gone.</summary>
    public float hideValue = -1536;

    public float hideDuration = 0.3f;

    public void SetTitle(string text) => title.Write(text);

    public void SetDescription(string text) => description.Write(text);

    public void SetInProgress() => StartRoutine(ShowInProgress());

    public void SetDone() => StartRoutine(ShowDone());

    public void Hide() => StartRoutine(SlideOut());

    private IEnumerator ShowInProgress()
    {
        UISoundType.TutorialBattleStepBegin.Play();
        Mark(inProgressColor, isDone: false);
        canvasGroup!.Alpha = 0;
        yield return Wait.Seconds(fadeInPause);
        yield return canvasGroup.TweenAlpha(1, fadeInDuration);
    }

    private IEnumerator ShowDone()
    {
        Mark(doneColor, isDone: true);
        yield return Wait.Seconds(donePause);
        Slide(doneSlideVaue, doneSlideDuration);
    }

    private IEnumerator SlideOut()
    {
        UISoundType.TutorialBattleStepEnd.Play();
        Slide(hideValue, hideDuration);
        yield return Wait.Seconds(hideDuration);
        Owner.Destroy();
    }

    private void Slide(float x, float seconds)
    {
        Transform.TweenLocalX(x, seconds);
        canvasGroup!.TweenAlpha(0, seconds);
    }

    private void Mark(Color color, bool isDone)
    {
        background!.Color = color;
        arrow?.SetActive(isDone);
    }
}
