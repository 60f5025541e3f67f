namespace Sixfold.Engine;

/// <summary>
/// Plays one sound from where its object is. A source whose object is inactive is silent, and stops when it becomes so.
/// </summary>
public sealed class AudioSource : Component
{
    private readonly PlayingSound sound = new();

    /// <summary>Another clip ends what plays.</summary>
    [Authored]
    public AudioClip? Clip
    {
        get => sound.Clip;
        set
        {
            if (sound.Clip == value)
                return;
            Stop();
            sound.Clip = value;
        }
    }

    /// <summary>When set, the source plays this instead of a clip, until it is stopped.</summary>
    public ISampleFeed? Feed
    {
        get => sound.Feed;
        set
        {
            if (sound.Feed == value)
                return;
            Stop();
            sound.Feed = value;
        }
    }

    /// <summary>Begins whenever its object becomes active.</summary>
    [Authored]
    public bool PlaysOnEnable { get; set; }

    [Authored]
    public bool Loop { get => sound.Loop; set => sound.Loop = value; }

    /// <summary>0 to 1.</summary>
    [Authored]
    public float Volume { get => sound.Volume; set => sound.Volume = float.IsNaN(value) ? 0 : value; }

    /// <summary>Speed and height; 1 as recorded, 0 stands still and is silent.</summary>
    [Authored]
    public float Pitch { get => sound.Pitch; set => sound.Pitch = value; }

    [Authored]
    public bool Mute { get => sound.Mute; set => sound.Mute = value; }

    [Authored]
    public AudioMixerGroup? Output { get => sound.Output; set => sound.Output = value; }

    /// <summary>0 is heard alike everywhere, 1 comes from the object's place.</summary>
    [Authored]
    public float SpatialBlend { get => sound.SpatialBlend; set => sound.SpatialBlend = value; }

    /// <summary>Metres within which it is at its loudest.</summary>
    [Authored]
    public float MinDistance { get => sound.MinDistance; set => sound.MinDistance = value; }

    /// <summary>Metres from which on it isn't heard.</summary>
    [Authored]
    public float MaxDistance { get => sound.MaxDistance; set => sound.MaxDistance = value; }

    /// <summary>Loudness over the share of <see cref="MaxDistance"/>, 0 to 1; null for the usual fall.</summary>
    [Authored]
    public Curve? DistanceCurve { get => sound.DistanceCurve; set => sound.DistanceCurve = value; }

    /// <summary>0 is the most important. When too much sounds at once, high numbers fall silent first, then the faint.</summary>
    [Authored]
    public int Priority { get => sound.Priority; set => sound.Priority = value; }

    public bool IsPlaying => sound.IsPlaying;

    /// <summary>Seconds into the clip.</summary>
    public float Time
    {
        get => sound.Clip is { } clip ? (float)(Math.Max(0, sound.Position) / clip.SampleRate) : 0;
        set => MoveTo(value * (double)(sound.Clip?.SampleRate ?? 0));
    }

    /// <summary>Samples of one channel into the clip. Starts anew with each pass of a loop.</summary>
    public int TimeSamples
    {
        get => (int)Math.Max(0, sound.Position);
        set => MoveTo(value);
    }

    /// <summary>
    /// Starts at the beginning, or where <see cref="Time"/> was set to. What comes from a place and doesn't loop begins when it arrives at
    /// the ear. Does nothing while inactive or without a sound.
    /// </summary>
    public void Play()
    {
        if (!IsActiveAndEnabled || (sound.Clip is null && sound.Feed is null))
            return;
        if (sound.IsPlaying)
            sound.Position = 0;
        sound.Follows = Transform;
        World.Module<AudioModule>().Start(sound);
    }

    /// <summary>Plays a clip once beside whatever else plays, with this source's settings: shots that don't cut each other off.</summary>
    public void PlayOnce(AudioClip? clip, float volume = 1, float pitch = 1)
    {
        if (IsActiveAndEnabled && clip.Exists())
            World.Module<AudioModule>().PlayOnce(clip, sound, Transform, Volume * volume, Pitch * pitch);
    }

    /// <summary>Ends and goes back to the beginning.</summary>
    public void Stop()
    {
        if (sound.IsPlaying)
            World.Module<AudioModule>().Stop(sound);
        sound.Position = 0;
    }

    protected internal override void OnEnable()
    {
        if (PlaysOnEnable)
            Play();
    }

    protected internal override void OnDisable() => Stop();

    protected internal override void OnAppPause(bool isPaused) => World.Module<AudioModule>().IsPaused = isPaused;

    private void MoveTo(double position)
    {
        if (sound.Clip is not { } clip || !double.IsFinite(position))
            return;
        sound.Position = Math.Clamp(position, 0, Math.Max(0, clip.SampleCount - 1));
        sound.Voice?.Restart(sound);
    }
}
