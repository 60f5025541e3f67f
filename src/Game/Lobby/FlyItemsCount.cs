using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>An amount that rises and fades. It ends by itself.</summary>
public sealed class FlyItemsCount : DIBehaviour
{
    public Label? text;

    /// <summary>How far it rises, in reference pixels.</summary>
    public float jumpHeight = 200;

    public float fadeInDuration = 0.3f;
    public float pauseDuration = 0.5f;
    public float fadeOutDuration = 1;

    /// <param name="content">What it says.</param>
    /// <param name="color">Clear for the label's own.</param>
    public void Init(string? content, Color color)
    {
        if (!text.Exists())
            return;
        text.Write(content);
        var shown = color == Color.Clear ? text.Color : color;
        text.Color = text.Color.WithAlpha(0);
        Transform.TweenLocalY(Transform.LocalPosition.Y + jumpHeight, fadeInDuration + pauseDuration + fadeOutDuration);
        StartRoutine(ComeAndGo(text, shown));
    }

    protected override void OnDisable()
    {
        if (this.Exists())
            Owner.Destroy();
    }

    private IEnumerator ComeAndGo(Label label, Color shown)
    {
        label.TweenColor(shown, fadeInDuration);
        yield return Wait.Seconds(fadeInDuration + pauseDuration);
        yield return label.TweenColor(shown.WithAlpha(0), fadeOutDuration);
        Owner.Destroy();
    }
}
