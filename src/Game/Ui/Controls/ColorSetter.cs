using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Gives its image a colour of the player's theme.</summary>
public sealed class ColorSetter : Component
{
    public ThemeColorType colorType;

    private Image? image;

    public void UpdateImage()
    {
        if (!image.Exists() || !GameSettings.Instance.Exists())
            return;
        var theme = GameSettings.Instance.GetCurrentTheme;
        image.Color = colorType switch
        {
            ThemeColorType.Hightlight => theme.highlightColor,
            ThemeColorType.Mid => theme.midColor,
            ThemeColorType.Shadow => theme.shadowColor,
            _ => new Color(1, 0, 0),
        };
    }

    protected override void OnEnable()
    {
        image ??= Get<Image>();
        GameSettings.Instance.OnBackgroundDesignChanged += UpdateImage;
        UpdateImage();
    }

    protected override void OnDisable() => GameSettings.Instance.OnBackgroundDesignChanged -= UpdateImage;
}
