namespace Sixfold.Engine;

/// <summary>A sound, mono or stereo. Mono ones can be heard from a place.</summary>
[ReadBy(typeof(ClipReader))]
public sealed class AudioClip : Asset
{
    internal AudioClip(ClipSamples samples) => Samples = samples;

    /// <summary>A sound made by code; samples of two channels take turns.</summary>
    public AudioClip(short[] samples, int channels, int sampleRate)
        : this(new ClipSamples(samples, channels, sampleRate))
    {
    }

    /// <summary>Samples a second.</summary>
    public int SampleRate => Samples.Rate;

    /// <summary>Samples of one channel.</summary>
    public int SampleCount => Samples.Count;

    /// <summary>Seconds.</summary>
    public float Length => (float)((double)SampleCount / SampleRate);

    internal ClipSamples Samples { get; }

    protected internal override void Release() => Samples.Release();
}
