using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Hides the pointer and holds it in the middle of the window, so that the mouse only looks around.
/// Only for whoever builds on the game, which itself uses <c>ControlKeys</c>.
/// </summary>
public sealed class CursorLockHide : Component
{
    protected override void OnFrame()
    {
        if (!Input.IsPointerCaptured)
            Input.IsPointerCaptured = true;
    }

    protected override void OnDisable() => Input.IsPointerCaptured = false;
}
