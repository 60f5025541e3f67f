using Sixfold.Engine;

namespace Sixfold.Game.Combat;

public sealed class SurfaceEffect
{
    public SurfaceType surface;

    /// <summary>Names of things in levels that are made of it and don't say so themselves by a <see cref="SurfaceIdentifier"/>.</summary>
    public List<string> things = [];

    /// <summary>Its forward points away from the surface.</summary>
    public SceneObject? template;

    public AudioClipSet sound = new();
}
