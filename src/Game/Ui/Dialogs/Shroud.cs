using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

public delegate void ShroudClosedHandler(Shroud shroud);

/// <summary>Darkens what lies behind a dialog and hands clicks beside it on to the dialog.</summary>
public sealed class Shroud : Component
{
    private static readonly Color Clear = new(0, 0, 0, 0);

    public Color shroudColor = new(0, 0, 0, 0.85f);
    public Button? button;
    public CanvasGroup? shroudGroup;
    public Image? shroudImage;

    private bool _isInteractable = true;
    private bool isHiding;
    private IDialogController? _linkedController;

    /// <summary>The shroud is about to end.</summary>
    public event ShroudClosedHandler? onClosed;

    public bool IsAnimating { get; set; }

    public Shroud initialize(IDialogController linkedController)
    {
        _linkedController = linkedController;
        return this;
    }

    /// <summary>Takes clicks once it has come up.</summary>
    /// <param name="duration">Seconds.</param>
    public IEnumerator show(float duration)
    {
        _isInteractable = false;
        if (shroudImage.Exists())
            shroudImage.Enabled = true;
        if (shroudGroup.Exists())
            shroudGroup.Interactable = true;
        for (var time = 0f; time < duration; time += World.Clock.Delta)
        {
            // A dialog may close before its shroud has come up.
            if (!this.Exists() || isHiding)
                yield break;
            Paint(Color.Lerp(Clear, shroudColor, time / duration));
            yield return null;
        }
        Paint(shroudColor);
        IsAnimating = false;
        _isInteractable = true;
    }

    /// <summary>Goes, then destroys itself. What shows behind can be clicked at once.</summary>
    /// <param name="duration">Seconds.</param>
    public IEnumerator hide(float duration)
    {
        _isInteractable = false;
        if (isHiding)
            yield break;
        isHiding = true;
        var from = shroudImage.Exists() ? shroudImage.Color : shroudColor;
        for (var time = 0f; time < duration; time += World.Clock.Delta)
        {
            if (!this.Exists())
                yield break;
            Paint(Color.Lerp(from, Clear, time / duration));
            yield return null;
        }
        onClosed?.Invoke(this);
        Owner.Destroy();
    }

    public void destroy() => Owner.Destroy();

    protected override void OnCreate() => button?.OnClick.Add(OnClick);

    /// <summary>Lets clicks through as the dialog does. Late, since that is decided in this frame.</summary>
    protected override void OnLateFrame()
    {
        if (shroudGroup.Exists())
            shroudGroup.BlocksInput = !isHiding && _linkedController is not { IsSeen: false };
    }

    private void OnClick()
    {
        if (!_isInteractable)
            return;
        if (_linkedController is null)
            Log.Error("The Shroud item does not have a dialog controller linked");
        else
            _linkedController.OnShroudClicked();
    }

    private void Paint(Color color)
    {
        if (shroudImage.Exists())
            shroudImage.Color = color;
    }
}
