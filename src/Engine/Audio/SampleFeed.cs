namespace Sixfold.Engine;

/// <summary>
/// Sound that arrives piece by piece, such as a voice from the network: mono, written by any thread, played by the
/// <see cref="AudioSource"/> that has it as its feed. Gaps are silent, and what comes too fast pushes out the oldest, so the
/// voice never lags behind by more than the feed holds.
/// </summary>
public sealed class SampleFeed
{
    private readonly Lock gate = new();
    private readonly short[] ring;
    private readonly int lead;
    private int start;
    private int count;
    private bool isFlowing;

    /// <param name="sampleRate">Samples a second.</param>
    /// <param name="seconds">How much it holds at most.</param>
    /// <param name="leadSeconds">How much has to be there before it is heard: evens out late pieces.</param>
    public SampleFeed(int sampleRate = 48000, float seconds = 0.4f, float leadSeconds = 0.06f)
    {
        SampleRate = sampleRate;
        ring = new short[Math.Max(1, (int)(sampleRate * seconds))];
        lead = Math.Min(ring.Length, (int)(sampleRate * leadSeconds));
    }

    public int SampleRate { get; }

    /// <summary>True while sound is coming through.</summary>
    public bool IsFlowing
    {
        get
        {
            lock (gate)
                return isFlowing;
        }
    }

    public void Write(ReadOnlySpan<short> samples)
    {
        if (samples.Length > ring.Length)
            samples = samples[^ring.Length..];
        lock (gate)
        {
            var surplus = count + samples.Length - ring.Length;
            if (surplus > 0)
                Drop(surplus);
            var at = (start + count) % ring.Length;
            var first = Math.Min(samples.Length, ring.Length - at);
            samples[..first].CopyTo(ring.AsSpan(at));
            samples[first..].CopyTo(ring);
            count += samples.Length;
            isFlowing |= count >= lead;
        }
    }

    public void Clear()
    {
        lock (gate)
            (count, isFlowing) = (0, false);
    }

    /// <summary>Takes out the next samples; what is missing is silence.</summary>
    public void Read(Span<short> into)
    {
        lock (gate)
        {
            var taken = isFlowing ? Math.Min(count, into.Length) : 0;
            var first = Math.Min(taken, ring.Length - start);
            ring.AsSpan(start, first).CopyTo(into);
            ring.AsSpan(0, taken - first).CopyTo(into[first..]);
            into[taken..].Clear();
            Drop(taken);
            isFlowing &= count > 0;
        }
    }

    /// <summary>Lets time pass for a feed that nobody hears.</summary>
    public void Skip(int samples)
    {
        lock (gate)
        {
            if (isFlowing)
                Drop(Math.Min(samples, count));
            isFlowing &= count > 0;
        }
    }

    private void Drop(int samples)
    {
        start = (start + samples) % ring.Length;
        count -= samples;
    }
}
