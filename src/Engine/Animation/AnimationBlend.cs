using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A clip that counts fully where the state's blend parameters have these values.</summary>
public sealed class AnimationBlend
{
    /// <summary>Empty leaves its share to the layers below.</summary>
    public string clip = "";

    public Vector2 at;

    /// <summary>Slower or faster than the clip was made.</summary>
    public float speed = 1;

    internal BoundClip? Source { get; set; }
}
