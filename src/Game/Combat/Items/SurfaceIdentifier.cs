using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Says what the colliders on its object and below are made of.</summary>
public sealed class SurfaceIdentifier : Component
{
    public SurfaceType SurfaceType;

    /// <summary>
    /// What a thing is made of. A fighter counts as armour while the shields hold, and a thing that doesn't say is stone.
    /// </summary>
    public static SurfaceType Of(SceneObject thing)
    {
        if (thing.GetInParents<SurfaceIdentifier>() is { } known)
            return known.SurfaceType;
        if (thing.GetInParents<Health>() is not { } health)
            return SurfaceType.Stone;
        return health.ShieldValue + health.PremiumShieldValue > 0 ? SurfaceType.Armour : SurfaceType.Flesh;
    }
}
