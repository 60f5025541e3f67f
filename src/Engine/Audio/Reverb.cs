namespace Sixfold.Engine;

/// <summary>
/// How a place answers to the sounds made in it. The last one switched on counts, and only sounds that come from a place in the world
/// are answered.
/// </summary>
public sealed class Reverb : Component
{
    /// <summary>Strength of the answer, 0 to 1.</summary>
    public float strength = 0.3f;

    /// <summary>Seconds until it has died away, 0.1 to 20.</summary>
    public float decay = 1.5f;

    /// <summary>How long treble lasts, as a share of <see cref="decay"/>, 0.1 to 2: little among trees and cloth, more between tiles.</summary>
    public float brightness = 0.6f;

    /// <summary>Seconds until the first walls answer, up to 0.3.</summary>
    public float delay = 0.01f;

    /// <summary>How far the walls scatter sound, 0 to 1; open country gives back single echoes.</summary>
    public float diffusion = 1;

    protected internal override void OnEnable() => World.Module<AudioModule>().Reverbs.Add(this);

    protected internal override void OnDisable() => World.Module<AudioModule>().Reverbs.Remove(this);
}
