namespace Sixfold.Online.Voice;

/// <summary>Tells vowels from breath, keys and wind in a microphone: only they have a pitch.</summary>
internal sealed class PitchMeter
{
    /// <summary>Samples of the microphone in one that is looked at. 4,000 a second are enough for a voice's pitch.</summary>
    private const int Step = 12;

    /// <summary>Samples looked at in one frame, and between two beats of the highest and the lowest voice: 400 and 75 a second.</summary>
    private const int Frame = VoiceFormat.FrameSize / Step, Shortest = 10, Longest = 53;

    /// <summary>Of 1, from where a sound repeats itself.</summary>
    private const float Likeness = 0.6f;

    /// <summary>This frame and the one before.</summary>
    private readonly float[] sound = new float[2 * Frame];
    private float last;

    /// <param name="frame">The next 20 milliseconds.</param>
    public bool HasPitch(ReadOnlySpan<short> frame)
    {
        sound.AsSpan(Frame).CopyTo(sound);
        for (var i = 0; i < Frame; i++)
        {
            var sum = 0f;
            foreach (var sample in frame.Slice(i * Step, Step))
                sum += sample;

            // The difference leaves out what a microphone adds by itself: rumble, and a constant share.
            (sound[Frame + i], last) = (sum - last, sum);
        }

        var now = sound.AsSpan(Longest);
        for (var lag = Shortest; lag <= Longest; lag++)
        {
            var (together, energy, energyBefore) = (0f, 1f, 1f);
            for (var i = 0; i < now.Length; i++)
            {
                var before = sound[Longest + i - lag];
                together += now[i] * before;
                energy += now[i] * now[i];
                energyBefore += before * before;
            }

            if (together > 0 && together * together > Likeness * Likeness * energy * energyBefore)
                return true;
        }

        return false;
    }
}
