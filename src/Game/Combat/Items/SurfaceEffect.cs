using Sixfold.Engine;

namespace Sixfold.Game.Combat;

public sealed class SurfaceEffect
{
    public SurfaceType surface;

    /// <summary>Its forward points away from the surface.</summary>
    public SceneObject? template;

    public AudioClipSet sound = new();
}
