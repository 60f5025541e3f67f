namespace Sixfold.Engine;

/// <summary>Where particles begin and which way they go.</summary>
public enum ParticleShape
{
    /// <summary>From one point, forward, within an angle.</summary>
    Cone,

    /// <summary>From within a ball, outwards.</summary>
    Ball,

    /// <summary>From within a box, forward.</summary>
    Box,

    /// <summary>From anywhere on a model, outwards.</summary>
    Mesh,
}
