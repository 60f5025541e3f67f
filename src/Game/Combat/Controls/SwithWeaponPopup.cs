using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Shows all weapons while a finger is held on it, and takes the one on which the finger comes up.</summary>
public sealed class SwithWeaponPopup : CharacterMonitor
{
    public void OnSwitchWeaponDown() { }

    public void OnSwitchWeaponUp() { }

    protected override void OnAttachCharacter(SceneObject? character) { }
}
