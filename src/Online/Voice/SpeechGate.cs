namespace Sixfold.Online.Voice;

/// <summary>Tells the player's speech from what else a microphone hears: its own noise, and what comes out of the player's loudspeakers.</summary>
internal sealed class SpeechGate
{
    /// <summary>Mean loudness, of 1, above which someone speaks into any quiet microphone, and below which nobody does into a soft one.</summary>
    private const float SpeechLevel = 0.008f, SoftestLevel = 0.002f;

    /// <summary>How many times as loud speech is as the microphone's noise, and as what comes back from the loudspeakers.</summary>
    private const float OverNoise = 3, OverEcho = 2;

    private readonly EchoMeter echo = new();
    private readonly PitchMeter pitch = new();
    private float noise = SoftestLevel;

    /// <summary>Mean loudness, of 1, of the loud moments in the player's voice.</summary>
    public float Voice { get; private set; } = 0.03f;

    /// <summary>Mean loudness, of 1, without the constant share that some microphones add.</summary>
    public static float LevelOf(ReadOnlySpan<short> frame)
    {
        var (sum, energy) = (0.0, 0.0);
        foreach (var sample in frame)
            (sum, energy) = (sum + sample, energy + (double)sample * sample);
        sum /= frame.Length;
        return (float)(Math.Sqrt(Math.Max(0, energy / frame.Length - sum * sum)) / short.MaxValue);
    }

    /// <param name="frame">The next 20 milliseconds.</param>
    /// <param name="playing">Mean loudness, of 1, of all that the player hears at the moment.</param>
    public bool IsSpeech(ReadOnlySpan<short> frame, float playing)
    {
        var level = LevelOf(frame);
        var hasPitch = pitch.HasPitch(frame);
        noise = Math.Clamp(level, SoftestLevel / 4, noise * 1.005f);

        // A fan is loud without a pause. Nobody speaks so.
        var threshold = Math.Max(Math.Clamp(Voice / 10, SoftestLevel, SpeechLevel), Math.Min(noise, SpeechLevel) * OverNoise);
        if (level <= Math.Max(threshold, echo.Learn(playing, level) * OverEcho))
            return false;

        // Breath and keys between the words tell nothing of how loud the next one will be, and somebody else in the room tells little.
        if (hasPitch && level > noise * OverNoise)
            Voice += (level - Voice) * (level > Voice ? 0.3f : 0.2f * level / Voice);
        return true;
    }
}
