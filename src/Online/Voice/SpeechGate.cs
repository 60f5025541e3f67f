namespace Sixfold.Online.Voice;

/// <summary>Tells the player's speech from what else a microphone hears: its own noise, and what comes out of the player's loudspeakers.</summary>
internal sealed class SpeechGate
{
    /// <summary>Mean loudness, of 1, above which someone speaks into any quiet microphone, and below which nobody does into a soft one.</summary>
    private const float SpeechLevel = 0.008f, SoftestLevel = 0.002f;

    /// <summary>How many times as loud speech is as the microphone's noise, and as what comes back from the loudspeakers.</summary>
    private const float OverNoise = 3, OverEcho = 2;

    /// <summary>From here the share of what comes back can still rise in time, should the player take off his headset.</summary>
    private const float LeastEcho = 0.003f;

    /// <summary>Frames within which the microphone hears what was played.</summary>
    private const int Way = 16;

    private readonly float[] played = new float[Way];
    private int at;
    private float noise = SoftestLevel;

    /// <summary>The share of what is played that comes back into the microphone: hardly any with a headset.</summary>
    private float echo = 0.1f;

    /// <summary>Mean loudness, of 1, of the player's voice.</summary>
    public float Voice { get; private set; } = 0.03f;

    /// <param name="frame">The next 20 milliseconds.</param>
    /// <param name="playing">Mean loudness, of 1, of all that the player hears at the moment.</param>
    public bool IsSpeech(ReadOnlySpan<short> frame, float playing)
    {
        var level = LevelOf(frame);
        noise = Math.Clamp(level, SoftestLevel / 4, noise * 1.005f);
        at = (at + 1) % Way;
        played[at] = playing;
        var (least, most) = (playing, playing);
        foreach (var before in played)
            (least, most) = (Math.Min(least, before), Math.Max(most, before));

        // While something plays, the microphone hears at least what comes back of it, and only that as soon as the player draws breath.
        echo = Math.Clamp(least > SoftestLevel ? level / least : 1, LeastEcho, Math.Min(1, echo * 1.002f));
        var threshold = Math.Clamp(Math.Max(Voice / 10, noise * OverNoise), SoftestLevel, SpeechLevel);
        if (level <= Math.Max(threshold, most * echo * OverEcho))
            return false;

        if (level > noise * OverNoise)
            Voice += (level - Voice) * (level > Voice ? 0.1f : 0.002f);
        return true;
    }

    /// <summary>Without the constant share that some microphones add.</summary>
    private static float LevelOf(ReadOnlySpan<short> frame)
    {
        var (sum, energy) = (0.0, 0.0);
        foreach (var sample in frame)
            (sum, energy) = (sum + sample, energy + (double)sample * sample);
        sum /= frame.Length;
        return (float)(Math.Sqrt(Math.Max(0, energy / frame.Length - sum * sum)) / short.MaxValue);
    }
}
