namespace Sixfold.Engine;

/// <summary>A channel that sources sound through. Its volume adds to those of the groups above it.</summary>
public sealed class AudioMixerGroup : DataAsset
{
    [Authored]
    public AudioMixer? Mixer { get; private set; }

    [Authored]
    public AudioMixerGroup? Parent { get; private set; }

    /// <summary>Decibels while no parameter is set.</summary>
    [Authored]
    public float Volume
    {
        get;
        set
        {
            field = value;
            countedRevision = -1;
        }
    }

    /// <summary>The mixer's parameter that sets this group's volume; empty for none.</summary>
    public string parameter = "";

    private int countedRevision = -1;
    private float ownGain = 1;

    /// <summary>Sounds of this group play on without being heard.</summary>
    public bool IsMuted { get; set; }

    /// <summary>What all volumes from here up make of a sound, as a factor.</summary>
    public float Gain => IsMuted ? 0 : OwnGain * (Parent?.Gain ?? 1);

    private float OwnGain
    {
        get
        {
            var revision = Mixer?.Revision ?? 0;
            if (revision == countedRevision)
                return ownGain;
            countedRevision = revision;
            return ownGain = AudioMixer.ToLinear(Mixer?.GetVolume(parameter) ?? Volume);
        }
    }
}
