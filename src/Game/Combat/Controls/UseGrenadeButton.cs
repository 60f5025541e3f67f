using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Throws a grenade and then waits for the next.</summary>
public sealed class UseGrenadeButton : CharacterMonitor
{
    public event Action? OnUseGrenade;

    public Button? Button { get; private set; }

    public void OnButtonClick() => OnUseGrenade?.Invoke();

    public void UpdateGrenadeCount() { }

    /// <summary>Shows or hides how many are left.</summary>
    public void SetActiveAmountText(bool isShown) { }

    protected override void OnAttachCharacter(SceneObject? character) { }
}
