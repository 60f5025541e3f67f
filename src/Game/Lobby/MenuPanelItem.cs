using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>The button of a tab in a menu. While its tab is chosen it can't be clicked.</summary>
public sealed class MenuPanelItem : DIBehaviour
{
    /// <summary>Of sign and caption while the tab is chosen.</summary>
    public Color BlackColor = Color.Black;

    /// <summary>Of sign and caption while it isn't.</summary>
    public Color WhiteColor = Color.White;

    public Button? _button;
    public Image? _icon;

    /// <summary>Shown in place of the sign while the tab is chosen.</summary>
    public Image? _activeIcon;

    public Label? _text;

    /// <summary>The dot that tells of something new.</summary>
    public SceneObject? _notifyIcon;

    /// <summary>Set by the menu. The flag asks to skip the motion.</summary>
    public Action<MenuPanelItem, bool>? OnClickAction { get; set; }

    public ViewName ViewName { get; set; }

    public bool ShowTopLobbyWidget { get; set; }

    public MainMenuTab MenuTabType { get; set; }

    public void OnButtonClick() => OnClickAction?.Invoke(this, false);

    /// <summary>The tab is chosen.</summary>
    public void DisableButton(float fadeDuration, bool instant) => Show(isChosen: true, BlackColor, instant ? 0 : fadeDuration);

    /// <summary>The tab isn't chosen any more.</summary>
    public void EnableButton(float fadeDuration, bool instant) => Show(isChosen: false, WhiteColor, instant ? 0 : fadeDuration);

    public void NotifyIconShow(bool show) => _notifyIcon.SafeSetActive(show);

    public bool IsButtonEnabled() => _button.Exists() && _button.Interactable;

    private void Show(bool isChosen, Color color, float seconds)
    {
        if (_button.Exists())
            _button.Interactable = !isChosen;
        if (_activeIcon.Exists())
        {
            _icon.SafeGetSceneObject().SafeSetActive(!isChosen);
            _activeIcon.Owner.SetActive(isChosen);
        }
        foreach (var part in (Graphic?[])[_icon, _activeIcon, _text])
        {
            if (!part.Exists())
                continue;
            Tween.Stop(part);
            part.TweenColor(color, seconds);
        }
    }
}
