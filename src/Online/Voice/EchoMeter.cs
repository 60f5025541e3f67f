namespace Sixfold.Online.Voice;

/// <summary>Learns how much of what the player hears comes back into his microphone: hardly any with a headset.</summary>
internal sealed class EchoMeter
{
    /// <summary>Mean loudness, of 1, up to which nothing plays that could tell anything.</summary>
    private const float Silence = 0.002f;

    /// <summary>From here the share can still rise in time, should the player take off his headset.</summary>
    private const float LeastShare = 0.003f;

    /// <summary>Frames within which the microphone hears what was played.</summary>
    private const int Way = 16;

    /// <summary>How fast earlier frames are forgotten.</summary>
    private const float Pace = 0.02f;

    /// <summary>Of 1, from where the microphone follows what plays. Speech and noise do so for moments, by chance.</summary>
    private const float Likeness = 0.5f;

    private readonly float[] played = new float[Way];
    private readonly float[] heard = new float[Way];

    /// <summary>How both vary together, by the frames that the sound was on its way.</summary>
    private readonly float[] together = new float[Way];
    private int at;
    private float usualPlayed;
    private float usualHeard;
    private float playedSpread;
    private float heardSpread;
    private float share = 0.1f;

    /// <param name="playing">Mean loudness, of 1, of all that the player hears at the moment.</param>
    /// <param name="level">Mean loudness, of 1, of the microphone.</param>
    /// <returns>Mean loudness, of 1, that the echo has at most.</returns>
    public float Learn(float playing, float level)
    {
        at = (at + 1) % Way;
        (played[at], heard[at]) = (playing, level);
        usualPlayed += (playing - usualPlayed) * Pace;
        usualHeard += (level - usualHeard) * Pace;
        var (ear, mouth) = (playing - usualPlayed, level - usualHeard);
        playedSpread += ((ear * ear) - playedSpread) * Pace;
        heardSpread += ((mouth * mouth) - heardSpread) * Pace;
        for (var i = 0; i < Way; i++)
            together[i] += (((played[(at + Way - i) % Way] - usualPlayed) * mouth) - together[i]) * Pace;

        // The microphone's own noise and the player's voice make it louder than the echo, never softer. So the echo is at most what is heard in any
        // moment while something plays, and in all of them after a sound.
        var (least, most, first) = (played.Min(), played.Max(), played[(at + 1) % Way]);
        var bound = Math.Min(least > Silence ? level / least : 1, first > Silence ? heard.Max() / first : 1);
        var follows = most > Silence && together.Max() is > 0 and var likeness && likeness * likeness > Likeness * playedSpread * heardSpread;
        share = Math.Clamp(bound, LeastShare, follows ? Math.Min(1, share * 1.03f) : share);
        return most * share;
    }
}
