using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>On the gun in the player's own hands, which he may decorate.</summary>
public sealed class FirstPersonShootableWeaponProperties : ShootableWeaponProperties
{
    /// <summary>Shows the reticle; null for a gun without a sight.</summary>
    public SceneObject? ReticleLocation1;

    /// <summary>A second sight's.</summary>
    public SceneObject? ReticleLocation2;

    /// <summary>A charm hangs here.</summary>
    public SceneObject? CharmLocation;

    /// <summary>Counters of kills stand here.</summary>
    public List<SceneObject> StatTrakLocations = [];

    /// <summary>What glows after kills, by its second material.</summary>
    public List<Renderer> FXRenderers = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        ReticleLocation1 ??= Owner.FindDeep("Reticle");
        CharmLocation ??= Owner.FindDeep("Charm");
        if (StatTrakLocations.Count == 0 && Owner.FindDeep("StatTrack") is { } counter)
            StatTrakLocations = [counter];
    }
}
