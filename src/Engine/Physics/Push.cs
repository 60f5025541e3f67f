namespace Sixfold.Engine;

/// <summary>How a push is meant.</summary>
public enum Push
{
    /// <summary>Newton, for the length of one fixed step.</summary>
    Force,

    /// <summary>Newton seconds, at once.</summary>
    Impulse,

    /// <summary>Metres a second squared for one fixed step, whatever the weight.</summary>
    Acceleration,

    /// <summary>Metres a second, whatever the weight.</summary>
    Velocity,
}
