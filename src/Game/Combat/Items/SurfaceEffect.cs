using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>What a hit on one kind of surface looks and sounds like, and a step.</summary>
public sealed class SurfaceEffect
{
    public SurfaceType surface;

    /// <summary>Its forward points away from the surface.</summary>
    public SceneObject? template;

    /// <summary>Metres across the hole that a bullet leaves in a wall; 0 leaves none.</summary>
    public float holeSize;

    public AudioClipSet sound = new();

    public AudioClipSet step = new();
}
