using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Shows the picture of the player's theme.</summary>
public sealed class BackgroundSetter : Component
{
    private Image? backgroundImage;

    public void ChangeBackground()
    {
        if (backgroundImage.Exists())
            backgroundImage.Sprite = GameSettings.Instance.GetCurrentTheme.sprite;
    }

    protected override void OnEnable()
    {
        backgroundImage ??= Get<Image>();
        GameSettings.Instance.OnBackgroundDesignChanged += ChangeBackground;
        ChangeBackground();
    }

    protected override void OnDisable() => GameSettings.Instance.OnBackgroundDesignChanged -= ChangeBackground;
}
