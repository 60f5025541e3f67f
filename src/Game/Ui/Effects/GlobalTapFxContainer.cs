using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>A ripple where a finger lands, in the menus only.</summary>
public sealed class GlobalTapFxContainer : DIBehaviour
{
    /// <summary>What is moved to the finger.</summary>
    public RectTransform? global_tap_fx_container;

    public ClipPlayer? global_tap_fx;

    /// <summary>The ripple stays inside it.</summary>
    public RectTransform? canvas_rect;

    private bool is_pressed;

    protected override void OnFrame()
    {
        if (!SceneIds.IsInMenus)
            return;
        if (Input.Fingers is not [var finger, ..])
        {
            is_pressed = false;
            return;
        }
        // The first finger only, until all are lifted.
        if (is_pressed)
            return;
        is_pressed = true;
        if (!global_tap_fx_container.Exists() || canvas_rect?.ScreenToLocal(finger.Position) is not { } point)
            return;
        var place = Vector2.Clamp(point - canvas_rect.Min, Vector2.Zero, canvas_rect.Size);
        global_tap_fx_container.AnchoredPosition = place - global_tap_fx_container.Size / 2;
        global_tap_fx?.Play();
    }
}
