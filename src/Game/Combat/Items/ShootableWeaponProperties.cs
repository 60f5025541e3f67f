using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Where on a gun's model things happen. What isn't set is found below by the names that models use.</summary>
public abstract class ShootableWeaponProperties : Component
{
    /// <summary>Bullets, flashes and tracers come out here.</summary>
    public SceneObject? FirePointLocation;

    public SceneObject? MuzzleFlashLocation;

    /// <summary>Casings fly out along its forward.</summary>
    public SceneObject? ShellEjectLocation;

    protected override void OnCreate()
    {
        FirePointLocation ??= Owner.FindDeep("Muzzle");
        MuzzleFlashLocation ??= FirePointLocation;
        ShellEjectLocation ??= Owner.FindDeep("Shell");
    }
}
