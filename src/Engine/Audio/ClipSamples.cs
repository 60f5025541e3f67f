using NVorbis;

namespace Sixfold.Engine;

/// <summary>
/// What a clip sounds like, decoded by other threads. A short sound is decoded once, before it plays where anybody can hear it. A long
/// piece keeps its compressed bytes until it first plays; repeats cost nothing then. Its samples are let go some time after it was last
/// heard.
/// </summary>
internal sealed class ClipSamples
{
    private byte[]? compressed;
    private Task<short[]>? decoding;
    private short[]? samples;
    private volatile int ready;
    private int users;
    private long unusedSince;

    public ClipSamples(short[] samples, int channels, int rate)
    {
        if (channels is not (1 or 2))
            throw new ArgumentOutOfRangeException(nameof(channels), channels, "A sound has one or two channels.");
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(rate);
        (this.samples, Channels, Rate, Count) = (samples, channels, rate, samples.Length / channels);
        ready = samples.Length;
    }

    public ClipSamples(byte[] compressed, int channels, int rate, int count, bool isLong)
    {
        (Channels, Rate, Count, IsLong) = (channels, rate, count, isLong);
        this.compressed = compressed;
    }

    public int Channels { get; }

    public int Rate { get; }

    /// <summary>Of one channel.</summary>
    public int Count { get; }

    public bool IsLong { get; }

    /// <summary>All of a short sound, for the device to keep.</summary>
    public ReadOnlySpan<short> All => IsLong ? [] : Short();

    /// <summary>The device's own copy of a short sound, and which opening of the device it belongs to.</summary>
    public uint Buffer { get; set; }

    public SoundDevice? BufferOwner { get; set; }

    /// <summary>Milliseconds since the last source stopped playing it; 0 while it plays.</summary>
    public long Unused => users > 0 ? 0 : Environment.TickCount64 - unusedSince;

    /// <summary>Gets a short sound ready to play.</summary>
    public void Prepare()
    {
        if (IsLong || samples is not null || decoding is not null)
            return;
        var bytes = compressed!;
        compressed = null;
        decoding = Task.Run(() => DecodeShort(bytes, new short[Count * Channels]));
    }

    public void Open()
    {
        users++;
        if (!IsLong)
            Short();
        if (samples is not null)
            return;
        var target = GC.AllocateUninitializedArray<short>(Count * Channels);
        ready = 0;
        samples = target;
        Task.Run(() => DecodeAll(target));
    }

    public void Close()
    {
        users--;
        unusedSince = Environment.TickCount64;
    }

    /// <summary>Forgets the decoded samples of a long piece.</summary>
    public void Rest()
    {
        if (IsLong)
            samples = null;
    }

    public void Release()
    {
        BufferOwner?.Forget(this);
        Rest();
    }

    /// <summary>Copies from a sample on; returns how many of each channel, 0 while they aren't decoded yet.</summary>
    public int Read(int from, Span<short> into)
    {
        var all = samples;
        var end = Math.Min(ready, from * Channels + into.Length);
        var count = end - from * Channels;
        if (all is null || count <= 0)
            return 0;
        all.AsSpan(from * Channels, count).CopyTo(into);
        return count / Channels;
    }

    /// <summary>Mean square, of 1, of the 50th of a second from a sample on.</summary>
    public float PowerAt(int from)
    {
        var all = samples;
        var start = Math.Min(from * Channels, ready);
        return all is null ? 0 : PowerOf(all.AsSpan(start, Math.Min(Rate / 50 * Channels, ready - start)));
    }

    /// <summary>Mean square, of 1.</summary>
    public static float PowerOf(ReadOnlySpan<short> samples)
    {
        var sum = 0f;
        foreach (var sample in samples)
            sum += (float)sample * sample;
        return sum / Math.Max(1, samples.Length) / short.MaxValue / short.MaxValue;
    }

    /// <summary>Waits for the last moment of decoding, when a sound plays right after it was loaded.</summary>
    private short[] Short()
    {
        if (samples is null)
        {
            Prepare();
            samples = decoding!.Result;
            ready = samples.Length;
        }
        return samples;
    }

    private static short[] DecodeShort(byte[] compressed, short[] target)
    {
        try
        {
            using var reader = new VorbisReader(new MemoryStream(compressed, writable: false));
            ClipReader.Decode(reader, target, null);
        }
        catch (Exception error)
        {
            Log.Exception(error, "a short sound");
        }
        return target;
    }

    private void DecodeAll(short[] target)
    {
        try
        {
            using var reader = new VorbisReader(new MemoryStream(compressed!, writable: false));
            ClipReader.Decode(reader, target, done => Publish(target, done));
        }
        catch (Exception error)
        {
            Log.Exception(error, "a long sound");
        }
        // What a damaged file lacks is silence, so that the piece still has its length.
        if (samples == target && ready < target.Length)
            Array.Clear(target, ready, target.Length - ready);
        Publish(target, target.Length);
    }

    private void Publish(short[] target, int done)
    {
        if (samples == target)
            ready = done;
    }
}
