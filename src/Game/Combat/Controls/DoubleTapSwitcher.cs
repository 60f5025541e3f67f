using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Does what the player has chosen for a double tap on the right half of the screen.</summary>
public sealed class DoubleTapSwitcher : Component
{
    public DoubleTapAction _action;

    /// <summary>The first battle teaches it: the action becomes the player's own.</summary>
    public bool isTutorial;

    public event Action? OnDoubleTapAction;

    public bool IsTap() => false;

    public void FingerTap() { }

    public void Activate() => OnDoubleTapAction?.Invoke();
}
