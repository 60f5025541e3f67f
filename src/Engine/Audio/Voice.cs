using System.Numerics;
using Silk.NET.OpenAL;

namespace Sixfold.Engine;

/// <summary>One of the sounds that the device mixes. Short clips lie on the device; the rest is queued in blocks.</summary>
internal sealed unsafe class Voice
{
    private const int BlockCount = 4;
    private const int ClipBlock = 8192;

    private readonly SoundDevice device;
    private readonly AL al;
    private readonly uint source;
    private readonly uint[] free = new uint[BlockCount];
    private int freeCount;

    private ClipSamples? samples;
    private ISampleFeed? feed;
    private int cursor;
    private volatile bool loops;
    private bool isQueued;
    private bool hasStarted;

    /// <summary>Mean square of the feed's last block. Written by the pump.</summary>
    private volatile float fedPower;

    private float gain = -1;
    private float pitch = -1;
    private Vector3 direction;
    private float distance = float.NaN;
    private float behind;

    public Voice(SoundDevice device)
    {
        (this.device, al) = (device, device.Al);
        source = al.GenSource();
        al.SetSourceProperty(source, SourceBoolean.SourceRelative, true);
        for (freeCount = 0; freeCount < BlockCount; freeCount++)
            free[freeCount] = al.GenBuffer();
    }

    /// <summary>Null while free.</summary>
    public PlayingSound? Sound { get; private set; }

    /// <summary>The sound is over for the game but not yet for the ear.</summary>
    public bool IsRinging
    {
        get
        {
            al.GetSourceProperty(source, GetSourceInteger.SourceState, out var state);
            return state == (int)SourceState.Playing;
        }
    }

    public static BufferFormat FormatOf(int channels) => channels == 2 ? BufferFormat.Stereo16 : BufferFormat.Mono16;

    public void Begin(PlayingSound sound)
    {
        Silence();
        Sound = sound;
        sound.Voice = this;
        samples = sound.Feed is null ? sound.Clip!.Samples : null;
        feed = sound.Feed;
        isQueued = samples is null or { IsLong: true };
        loops = sound.Loop;
        cursor = (int)sound.Position;
        hasStarted = false;
        fedPower = 0;
        al.SetSourceProperty(source, SourceBoolean.Looping, loops && !isQueued);
        Update(sound);
        if (isQueued)
        {
            samples?.Open();
            device.Pump.Add(this);
            return;
        }
        al.SetSourceProperty(source, SourceInteger.Buffer, device.BufferOf(samples!));
        if (cursor > 0)
            al.SetSourceProperty(source, SourceInteger.SampleOffset, cursor);
        al.SourcePlay(source);
    }

    public void Update(PlayingSound sound)
    {
        if (sound.Gain != gain)
            al.SetSourceProperty(source, SourceFloat.Gain, gain = sound.Gain);
        var wanted = feed is null ? sound.SafePitch : 1;
        if (wanted != pitch)
            al.SetSourceProperty(source, SourceFloat.Pitch, pitch = wanted);
        if (sound.Direction != direction)
        {
            direction = sound.Direction;
            var place = device.HasTwoSides ? Spread(direction) : direction;
            al.SetSourceProperty(source, SourceVector3.Position, place.X, place.Y, place.Z);
        }
        // A step further or nearer can't be told apart by its colour, nor a slight turn.
        if (!(Math.Abs(sound.Distance - distance) < 0.5f && Math.Abs(sound.Behind - behind) < 0.05f))
            device.Effects?.Apply(source, distance = sound.Distance, behind = sound.Behind);
        if (sound.Loop == loops)
            return;
        loops = sound.Loop;
        if (!isQueued)
            al.SetSourceProperty(source, SourceBoolean.Looping, loops);
    }

    /// <summary>Goes on from the sound's new place.</summary>
    public void Restart(PlayingSound sound)
    {
        End();
        Begin(sound);
    }

    /// <summary>Stops at once.</summary>
    public void End()
    {
        Silence();
        if (Sound is not null)
            Sound.Voice = null;
        Sound = null;
    }

    /// <summary>Leaves the last moments, which the device still has to play, to run out.</summary>
    public void FinishAlone()
    {
        if (isQueued)
            LeavePump();
        else
            al.SetSourceProperty(source, SourceBoolean.Looping, false);
        if (Sound is not null)
            Sound.Voice = null;
        Sound = null;
    }

    /// <summary>Mean square, of 1, of what the sound plays at this place, before its volume.</summary>
    public float PowerAt(int position) => samples?.PowerAt(position) ?? fedPower;

    public void Drop(ClipSamples gone)
    {
        if (samples == gone)
            End();
    }

    /// <summary>Queues what there is room for. Called by the pump only.</summary>
    public void Feed(short[] block)
    {
        al.GetSourceProperty(source, GetSourceInteger.BuffersProcessed, out var done);
        for (; done > 0; done--)
        {
            uint buffer;
            al.SourceUnqueueBuffers(source, 1, &buffer);
            free[freeCount++] = buffer;
        }
        // What had to be decoded first comes in where the sound is by now.
        if (!hasStarted && samples is not null && Sound is { } sound)
            cursor = (int)sound.Position;
        var hasNew = false;
        while (freeCount > 0 && Fill(block) is > 0 and var count)
        {
            var buffer = free[--freeCount];
            fixed (short* data = block)
                al.BufferData(buffer, FormatOf(samples?.Channels ?? 1), data, count * sizeof(short), samples?.Rate ?? feed!.SampleRate);
            al.SourceQueueBuffers(source, 1, &buffer);
            hasNew = hasStarted = true;
        }
        if (hasNew && !IsRinging)
            al.SourcePlay(source);
    }

    /// <summary>The next block, in single samples; 0 when the piece is over or not decoded so far.</summary>
    private int Fill(short[] block)
    {
        if (feed is not null)
        {
            // Short blocks keep a talk direct: 10 ms each.
            var length = Math.Min(block.Length, feed.SampleRate / 100);
            feed.Read(block.AsSpan(0, length));
            fedPower = ClipSamples.PowerOf(block.AsSpan(0, length));
            return length;
        }
        var (channels, filled) = (samples!.Channels, 0);
        var wanted = ClipBlock * channels;
        while (filled < wanted)
        {
            if (cursor >= samples.Count)
            {
                if (!loops)
                    break;
                cursor = 0;
            }
            var read = samples.Read(cursor, block.AsSpan(filled, wanted - filled));
            if (read == 0)
                break;
            cursor += read;
            filled += read * channels;
        }
        return filled;
    }

    /// <summary>
    /// The library puts on one side alone what is more than 60 degrees aside. Laid nearer to the middle and a little above the ears, one hears up to
    /// 90 degrees how far to turn, the other ear never falls silent, and nothing jumps on its way behind.
    /// </summary>
    private static Vector3 Spread(Vector3 direction)
    {
        var (x, z) = (direction.X * 0.95f, direction.Z);
        var level = MathF.Sqrt(x * x + z * z);
        if (z < 0)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Atan2(x, -z) * 2 / 3);
            (x, z) = (sine * level, -cosine * level);
        }
        return new Vector3(x, MathF.Sqrt(Math.Max(0, direction.LengthSquared() - level * level)), z);
    }

    private void Silence()
    {
        if (isQueued)
            LeavePump();
        al.SourceStop(source);
        if (isQueued)
        {
            al.GetSourceProperty(source, GetSourceInteger.BuffersQueued, out var queued);
            for (; queued > 0; queued--)
            {
                uint buffer;
                al.SourceUnqueueBuffers(source, 1, &buffer);
                free[freeCount++] = buffer;
            }
        }
        al.SetSourceProperty(source, SourceInteger.Buffer, 0);
        (samples, feed, isQueued) = (null, null, false);
    }

    private void LeavePump()
    {
        device.Pump.Remove(this);
        samples?.Close();
        samples = null;
    }
}
