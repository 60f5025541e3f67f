using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Turns the view, and fires as long as a press lasts that began on the fire button.</summary>
public sealed class TouchPad : FixedTouchField
{
    public FireButton? fire_button;

    [Inject] private readonly GameSettings _game_settings = null!;

    private bool is_firing;
    private bool isFingerPressInvoked;

    /// <summary>A new turn of the view began: by a press on the pad, or by the mouse after a rest.</summary>
    public event Action? OnFingerPress;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (isFingerPressInvoked)
            return;
        if (!_game_settings.IsAutoFireEnabled && fire_button is not null && fire_button.IsOverlapVector2(pointer.Position))
        {
            is_firing = true;
            fire_button.OnPointerDown();
        }
        isFingerPressInvoked = true;
        OnFingerPress?.Invoke();
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        StopFire();
        base.OnPointerUp(pointer);
        isFingerPressInvoked = false;
    }

    internal void TellPress() => OnFingerPress?.Invoke();

    protected override void OnDisable()
    {
        StopFire();
        isFingerPressInvoked = false;
        base.OnDisable();
    }

    private void StopFire()
    {
        if (!is_firing)
            return;
        is_firing = false;
        fire_button?.OnPointerUp();
    }
}
