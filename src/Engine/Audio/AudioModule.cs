using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// All sound of a world. Sounds move on with the world's real time, so that game logic can wait for their ends without any
/// sound device; the most important ones are made heard. A world without window is silent.
/// </summary>
public sealed class AudioModule : WorldModule
{
    private const int RestAfterMilliseconds = 30_000;

    private readonly List<PlayingSound> playing = [];
    private readonly List<PlayingSound> spare = [];
    private readonly List<ClipSamples> longPieces = [];
    private PlayingSound[] heard = new PlayingSound[64];
    private float[] order = new float[64];
    private DeviceWatch? watch;
    private SoundDelay? delay;

    /// <summary>How often it was decided what is heard: once a frame, after everything has moved.</summary>
    private long decisions;

    /// <summary>Factor on everything, 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Sounds stand still while the program is in the background.</summary>
    public bool IsPaused
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            watch?.Device?.Pause(value);
        }
    }

    /// <summary>Whether anything can be heard at the moment.</summary>
    public bool HasDevice => watch?.Device is { IsOpen: true };

    /// <summary>Mean loudness, of 1, of all that is heard at the moment: about, since neither echoes nor sides count.</summary>
    public float Loudness
    {
        get
        {
            var power = 0f;
            foreach (var sound in playing)
                if (sound.Voice is { } voice)
                    power += sound.Gain * sound.Gain * voice.PowerAt((int)sound.Position);
            return MathF.Sqrt(power);
        }
    }

    /// <summary>A clip begins to be heard, this strong at the ear, 0 to 1.</summary>
    public event Action<AudioClip, float>? Began;

    internal List<AudioListener> Listeners { get; } = [];

    internal List<Reverb> Reverbs { get; } = [];

    /// <summary>Plays a clip once at a place in the world.</summary>
    public void PlayAt(AudioClip? clip, Vector3 place, float volume = 1, AudioMixerGroup? output = null, float maxDistance = 20)
    {
        if (!clip.Exists())
            return;
        var sound = TakeSpare();
        (sound.Output, sound.Place, sound.MaxDistance, sound.SpatialBlend) = (output, place, maxDistance, 1);
        StartOnce(sound, clip, volume);
    }

    internal void PlayOnce(AudioClip clip, PlayingSound settings, Transform follows, float volume, float pitch)
    {
        var sound = TakeSpare();
        sound.CopySettings(settings);
        (sound.Follows, sound.Pitch) = (follows, pitch);
        StartOnce(sound, clip, volume);
    }

    internal void Start(PlayingSound sound)
    {
        if (sound.IsPlaying)
            sound.Voice?.End();
        else
            playing.Add(sound);
        if (sound is { Loop: false, Position: 0 })
            sound.SetOff(Ear().Place);
        (sound.IsPlaying, sound.BegunAfter) = (true, decisions);
    }

    internal void Stop(PlayingSound sound)
    {
        sound.IsPlaying = false;
        playing.Remove(sound);
        sound.Voice?.End();
    }

    /// <summary>Lets the sounds out through a device of the caller's instead of the system's.</summary>
    internal void Use(DeviceWatch deviceWatch)
    {
        watch?.Dispose();
        watch = deviceWatch;
    }

    protected internal override void OnAdded()
    {
        if (World.Options.IsHeadless)
            return;
        delay = new SoundDelay(World.Preferences, HostSystem.Current.SetSoundDelay);
        watch = new DeviceWatch(SoundDevice.Open);
    }

    protected internal override void OnReceive()
    {
        if (IsPaused)
            return;
        var seconds = World.Clock.UnscaledDelta;
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var sound = playing[i];
            // What input, messages or a frame's last steps began wasn't heard yet: it keeps its attack.
            if (sound.Advance(sound.BegunAfter == decisions ? 0 : seconds))
                continue;
            playing.RemoveAt(i);
            sound.IsPlaying = false;
            sound.Position = 0;
            sound.Voice?.FinishAlone();
            if (sound.IsOneShot)
                GiveBack(sound);
        }
    }

    /// <summary>Runs after everything has moved: decides which sounds are heard, how loud, and from where.</summary>
    protected internal override void OnLayout()
    {
        decisions++;
        if (watch is null)
            return;
        watch.Update(World.Clock.RealNow);
        if (watch.Device is not { IsOpen: true } device)
            return;

        if (device.Clock is { } clock && delay?.Update(clock.TakeLateness(), World.Clock.RealNow) == true)
            device.Restart();
        var count = Rank();
        device.BeginChanges();
        device.Effects?.Enter(Reverbs.Count > 0 ? Reverbs[^1] : null);
        for (var i = SoundDevice.VoiceCount; i < count; i++)
            heard[i].Voice?.End();
        for (var i = 0; i < Math.Min(count, SoundDevice.VoiceCount); i++)
        {
            var sound = heard[i];
            if (sound.Voice is not null)
            {
                sound.Voice.Update(sound);
                continue;
            }
            device.TakeVoice().Begin(sound);
            if (sound.Clip is { } clip)
                Began?.Invoke(clip, sound.Gain);
        }
        device.EndChanges();
        Array.Clear(heard, 0, count);
        LetLongPiecesRest();
    }

    protected internal override void OnShutdown()
    {
        foreach (var sound in playing)
            sound.Voice?.End();
        playing.Clear();
        watch?.Dispose();
        watch = null;
    }

    /// <summary>Lines up all that could be heard, the most important first when there are more than voices.</summary>
    private int Rank()
    {
        var (ear, fromEar) = Ear();
        if (playing.Count > heard.Length)
            (heard, order) = (new PlayingSound[playing.Count * 2], new float[playing.Count * 2]);
        var count = 0;
        foreach (var sound in playing)
        {
            sound.Locate(ear, fromEar, Volume);
            if (sound.IsOnItsWay)
                continue;
            if (sound.Gain < 0.0005f || (sound.Feed is null && sound.SafePitch <= 0))
            {
                sound.Voice?.End();
                continue;
            }
            // A sound that is heard already has a small advantage, so that equal ones don't take turns.
            order[count] = sound.Priority * 2 - sound.Gain - (sound.Voice is null ? 0 : 0.05f);
            heard[count++] = sound;
            if (sound.Clip is { Samples: { IsLong: true } samples } && !longPieces.Contains(samples))
                longPieces.Add(samples);
        }
        if (count > SoundDevice.VoiceCount)
            Array.Sort(order, heard, 0, count);
        return count;
    }

    private (Vector3 Place, Quaternion FromWorld) Ear()
    {
        var at = Listeners.Count > 0 ? Listeners[^1].Transform : World.Module<CameraModule>().Main?.Transform;
        return at is null ? (Vector3.Zero, Quaternion.Identity) : (at.Position, Quaternion.Conjugate(at.Rotation));
    }

    private void LetLongPiecesRest()
    {
        for (var i = longPieces.Count - 1; i >= 0; i--)
        {
            var piece = longPieces[i];
            if (piece.Unused < RestAfterMilliseconds)
                continue;
            piece.Rest();
            longPieces.RemoveAt(i);
        }
    }

    private void StartOnce(PlayingSound sound, AudioClip clip, float volume)
    {
        (sound.Clip, sound.Volume, sound.IsOneShot) = (clip, volume, true);
        Start(sound);
    }

    private PlayingSound TakeSpare()
    {
        if (spare.Count == 0)
            return new PlayingSound();
        var sound = spare[^1];
        spare.RemoveAt(spare.Count - 1);
        return sound;
    }

    private void GiveBack(PlayingSound sound)
    {
        (sound.Clip, sound.Follows, sound.Output, sound.DistanceCurve, sound.Position) = (null, null, null, null, 0);
        (sound.Pitch, sound.MinDistance, sound.Priority, sound.Mute) = (1, 1, 128, false);
        spare.Add(sound);
    }
}
