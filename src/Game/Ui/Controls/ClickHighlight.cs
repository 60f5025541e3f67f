using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Lets an image flash and fade back.</summary>
public sealed class ClickHighlight : Component
{
    public Image? targetImage;
    public Color normalColor = Color.White;
    public Color highlightColor = Color.White;

    /// <summary>Speed of the way back: the share of the difference that goes in a second.</summary>
    public float duration = 1;

    public bool highlightOnEnable = true;

    public void OnHighlightClick()
    {
        if (targetImage.Exists())
            targetImage.Color = highlightColor;
    }

    protected override void OnEnable()
    {
        if (highlightOnEnable)
            OnHighlightClick();
    }

    protected override void OnFrame()
    {
        if (targetImage.Exists())
            targetImage.Color = Color.Lerp(targetImage.Color, normalColor, Math.Clamp(World.Clock.Delta * duration, 0, 1));
    }
}
