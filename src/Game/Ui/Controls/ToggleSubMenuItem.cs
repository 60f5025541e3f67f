using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>The button of a tab.</summary>
public sealed class ToggleSubMenuItem : Component
{
    public Label? _text;
    public Image? _icon;
    public Image? _subIcon;

    /// <summary>Of text and sign while the tab is chosen.</summary>
    public Color BlackColor = Color.Black;

    /// <summary>Of text and sign while it isn't.</summary>
    public Color WhiteColor = Color.White;

    public Sprite? UnslectBackground;
    public Sprite? SelectBackground;

    private bool isClicked;

    [Authored] public ViewName ViewName { get; set; }

    /// <summary>Set by the menu.</summary>
    public Action<ToggleSubMenuItem, bool>? OnClickAction { get; set; }

    public void OnButtonClick() => OnClickAction?.Invoke(this, false);

    /// <summary>The tab isn't chosen any more and can be clicked.</summary>
    public void EnableButton()
    {
        if (!isClicked)
            Show(true, WhiteColor, UnslectBackground);
    }

    /// <summary>The tab is chosen. Needs an <see cref="EnableButton"/> before it.</summary>
    public void DisableButton()
    {
        if (isClicked)
            Show(false, BlackColor, SelectBackground);
    }

    private void Show(bool canClick, Color color, Sprite? background)
    {
        isClicked = canClick;
        if (_text.Exists())
            _text.Color = color;
        if (_icon.Exists())
            _icon.Sprite = background;
        if (Owner.IsActiveInHierarchy)
            StartRoutine(TintSubIcon(color));
    }

    private IEnumerator TintSubIcon(Color color)
    {
        yield return Wait.FrameEnd;
        if (_subIcon.Exists())
            _subIcon.Color = color;
    }
}
