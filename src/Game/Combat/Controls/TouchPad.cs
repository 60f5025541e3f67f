using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Turns the view, and fires when the press begins on the fire button.</summary>
public sealed class TouchPad : FixedTouchField
{
    /// <summary>A press on the pad began.</summary>
    public event Action? OnFingerPress;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        OnFingerPress?.Invoke();
    }
}
