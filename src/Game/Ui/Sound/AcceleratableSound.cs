using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>A loop that is silent until it is given a speed.</summary>
public sealed class AcceleratableSound
{
    /// <summary>Factor from the speed it is given to its pitch.</summary>
    public float accelerationSpeed = 1;

    public AudioClip? audioClip;
}
