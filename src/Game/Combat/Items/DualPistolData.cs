using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>One pistol of a pair, and where on it things happen.</summary>
public sealed class DualPistolData
{
    /// <summary>The pistol's model.</summary>
    public SceneObject? Pistol;

    public SceneObject? FirePoint;
    public SceneObject? MuzzleFlashLocation;
    public SceneObject? ShellEjectLocation;

    /// <summary>Looks for what isn't set in the model.</summary>
    internal void FindPlaces()
    {
        FirePoint ??= Pistol?.FindDeep("Muzzle");
        MuzzleFlashLocation ??= FirePoint;
        ShellEjectLocation ??= Pistol?.FindDeep("Shell");
    }
}
