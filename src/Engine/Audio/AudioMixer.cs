namespace Sixfold.Engine;

/// <summary>
/// Holds the volumes that a game's options set: named parameters in decibels, each steering the groups that name it. Groups
/// are assets of their own.
/// </summary>
public sealed class AudioMixer : DataAsset
{
    /// <summary>The names that can be set.</summary>
    public List<string> parameters = [];

    private readonly Dictionary<string, float> values = [];

    /// <summary>Rises with every change, so that groups know when to count anew.</summary>
    internal int Revision { get; private set; }

    /// <summary>False when there is no parameter of this name. Below -80 dB is silent.</summary>
    public bool SetVolume(string parameter, float decibels)
    {
        if (!parameters.Contains(parameter))
            return false;
        values[parameter] = float.IsNaN(decibels) ? 0 : decibels;
        Revision++;
        return true;
    }

    /// <summary>Null when it was never set.</summary>
    public float? GetVolume(string parameter) => values.TryGetValue(parameter, out var value) ? value : null;

    internal static float ToLinear(float decibels) => decibels <= -80 ? 0 : MathF.Pow(10, decibels / 20);
}
