using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>One piece of music with its own fades. All volumes are factors from 0 to 1.</summary>
internal sealed class MusicLayer
{
    private readonly AudioSource source;
    private readonly AudioClip clip;
    private readonly float fadeInTime;
    private float fadeOutTime;
    private float fadeInTimer;
    private float fadeOutTimer;
    private bool isFadingIn;
    private float fadeVolume = 1;
    private float mixVolume;

    private readonly bool isCounted;
    private readonly bool isEndless;
    private readonly float loopTime;
    private readonly long samplesBeforeLastLoop;
    private bool isLastLoop;
    private int lastSample;
    private long samplesOfFullLoops;
    private float lastTime;
    private float timeOfFullLoops;

    private MusicLayer(AudioSource source, AudioClip clip, float volume, float fadeInTime, float fadeOutTime)
    {
        (this.source, this.clip, this.fadeInTime, this.fadeOutTime) = (source, clip, fadeInTime, fadeOutTime);
        ClipVolume = volume;
        isFadingIn = fadeInTime > 0;
        fadeVolume = isFadingIn ? 0 : 1;
        IsFadingOut = fadeOutTime >= clip.Length;
        source.Clip = clip;
        source.Volume = 0;
    }

    public MusicLayer(AudioSource source, AudioClip clip, float volume, int loopCount, float fadeInTime, float fadeOutTime)
        : this(source, clip, volume, fadeInTime, fadeOutTime)
    {
        isCounted = true;
        isLastLoop = loopCount < 2;
        samplesBeforeLastLoop = (long)clip.SampleCount * (loopCount - 1);
        source.Loop = !isLastLoop;
        source.Play();
    }

    public MusicLayer(AudioSource source, AudioClip clip, float volume, float loopTime, float fadeInTime, float fadeOutTime)
        : this(source, clip, volume, fadeInTime, fadeOutTime)
    {
        this.loopTime = loopTime;
        isEndless = float.IsPositiveInfinity(loopTime);
        source.Loop = true;
        source.Play();
    }

    public float ClipVolume { get; set; }

    /// <summary>Of all music.</summary>
    public float CurrentVolume { get; set; }

    /// <summary>1 for the layer that is heard, 0 for the others; the mix moves there by and by.</summary>
    public float CurrentMixVolume { get; set; }

    /// <summary>It ends with this fade.</summary>
    public bool IsFadingOut { get; private set; }

    public bool IsClipAlreadyPlaying(AudioClip other) => source.Clip == other;

    public bool IsSourceAlreadyPlaying(AudioSource other) => source == other;

    /// <summary>Fades out from where a fade-out stands.</summary>
    public void Stop(float seconds) => (fadeOutTime, IsFadingOut) = (seconds, true);

    public void ForceUpdateMixVolume() => mixVolume = CurrentMixVolume;

    public void UpdateVolume() => source.Volume = ClipVolume * CurrentVolume * fadeVolume * mixVolume;

    /// <summary>False once it has ended.</summary>
    public bool UpdateLayer(float seconds)
    {
        mixVolume += (CurrentMixVolume - mixVolume) * Math.Clamp(seconds, 0, 1);
        if (isFadingIn)
        {
            fadeInTimer += seconds;
            fadeVolume = Math.Clamp(fadeInTimer / fadeInTime, 0, 1);
            isFadingIn = fadeVolume < 1;
        }
        if (IsFadingOut)
        {
            fadeOutTimer += seconds;
            fadeVolume = fadeOutTime > 0 ? 1 - Math.Clamp(fadeOutTimer / fadeOutTime, 0, 1) : 0;
            if (fadeVolume <= 0)
            {
                source.Stop();
                return false;
            }
        }
        if (isCounted)
            CountLoops();
        else if (!isEndless)
            CountTime();
        UpdateVolume();
        return source.IsPlaying;
    }

    public void Destroy() => source.Destroy();

    private void CountLoops()
    {
        var position = source.TimeSamples;
        if (isLastLoop)
        {
            if (clip.Length - source.Time <= fadeOutTime)
                IsFadingOut = true;
            return;
        }
        if (position < lastSample)
            samplesOfFullLoops += clip.SampleCount;
        lastSample = position;
        if (samplesBeforeLastLoop >= samplesOfFullLoops + position)
            return;
        source.Loop = false;
        isLastLoop = true;
    }

    private void CountTime()
    {
        var position = source.Time;
        if (position < lastTime)
            timeOfFullLoops += clip.Length;
        lastTime = position;
        if (loopTime < timeOfFullLoops + position)
            IsFadingOut = true;
    }
}
