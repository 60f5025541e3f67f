using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Stabs an enemy in reach, whatever is in the hand.</summary>
public sealed class UseKnifeButton : CharacterMonitor
{
    public void OnPointerDown() { }

    public void OnPointerUp() { }

    protected override void OnAttachCharacter(SceneObject? character) { }
}
