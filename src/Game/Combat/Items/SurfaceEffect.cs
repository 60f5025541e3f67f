using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>What a hit on one kind of surface looks and sounds like, and a step.</summary>
public sealed class SurfaceEffect
{
    public SurfaceType surface;

    /// <summary>Its forward points away from the surface.</summary>
    public SceneObject? template;

    public AudioClipSet sound = new();

    public AudioClipSet step = new();
}
