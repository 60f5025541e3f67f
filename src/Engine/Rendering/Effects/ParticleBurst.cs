namespace Sixfold.Engine;

/// <summary>Many particles at one moment.</summary>
public sealed class ParticleBurst
{
    /// <summary>Seconds after the start.</summary>
    public float time;

    public int count = 10;
}
