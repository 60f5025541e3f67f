using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

/// <summary>The button of a tab in a <see cref="CustomizeMenu"/>. While its tab is chosen it can't be clicked.</summary>
public sealed class CustomizeMenuItem : Component
{
    /// <summary>Of sign and caption while the tab is chosen.</summary>
    public Color BlackColor = Color.Black;

    /// <summary>Of sign and caption while it isn't.</summary>
    public Color WhiteColor = Color.White;

    public Button? _button;
    public Image? _icon;
    public Label? _text;

    /// <summary>Tells of something new.</summary>
    public SceneObject? _notifyIcon;

    /// <summary>What the panel does while the tab is chosen.</summary>
    public CustomizePanel.State state;

    public CustomizePanel.State State => state;

    /// <summary>Set by the menu. The flag asks to skip the motion.</summary>
    public Action<CustomizeMenuItem, bool>? OnClickAction { get; set; }

    public void OnButtonClick() => OnClickAction?.Invoke(this, false);

    /// <summary>The tab isn't chosen any more.</summary>
    public void EnableButton(float fadeDuration, bool instant) => Show(isChosen: false, WhiteColor, instant ? 0 : fadeDuration);

    /// <summary>The tab is chosen.</summary>
    public void DisableButton(float fadeDuration, bool instant) => Show(isChosen: true, BlackColor, instant ? 0 : fadeDuration);

    public bool IsButtonEnabled() => _button is { Interactable: true };

    public void NotifyIconShow(bool show) => _notifyIcon?.SetActive(show);

    protected override void OnCreate() => NotifyIconShow(false);

    private void Show(bool isChosen, Color color, float seconds)
    {
        if (_button is not null)
            _button.Interactable = !isChosen;
        foreach (var part in (ReadOnlySpan<Graphic?>)[_icon, _text])
        {
            if (part is null)
                continue;
            Tween.Stop(part);
            part.TweenColor(color, seconds);
        }
    }
}
