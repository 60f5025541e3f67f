namespace Sixfold.Engine;

/// <summary>The world's time. It moves only when the world is stepped.</summary>
public sealed class Clock(double start = 0)
{
    /// <summary>After a stall at most this many fixed steps are caught up; the rest of the lag is dropped.</summary>
    public const int MaxFixedSteps = 8;

    /// <summary>Frames are sums of rounded numbers: an end counts as reached this little before.</summary>
    internal const double Tolerance = 1e-5;

    /// <summary>Seconds. A wave whose speed has one decimal goes on unbroken where it ends.</summary>
    private const double PhaseLength = 1000 * Math.PI;

    private double now = start;
    private double realNow = start;
    private double fixedLag;
    private float frameDelta;
    private float scale = 1;
    private float fixedDelta = 0.02f;

    /// <summary>Seconds of game time since the start.</summary>
    /// <remarks>A moment is a <c>double</c> everywhere, since a <c>float</c> grows coarse within days; only lengths of time are one.</remarks>
    public double Now => now;

    /// <summary>Game seconds since the last frame; inside a fixed step its length.</summary>
    public float Delta { get; private set; }

    public float UnscaledDelta { get; private set; }

    /// <summary>Real seconds since the start, running on at time scale 0.</summary>
    public double RealNow => realNow;

    public float FixedDelta
    {
        get => fixedDelta;
        set => fixedDelta = float.IsFinite(value) && value > 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "A fixed step is longer than 0.");
    }

    /// <summary>
    /// Seconds of a stall for which everything that moves makes up. Whoever acts on others makes up for no more: nobody could have dodged.
    /// </summary>
    public float LongestCatchUp => MaxFixedSteps * FixedDelta;

    /// <summary>A frame never counts for more seconds than this.</summary>
    public float MaxDelta { get; set; } = 100;

    /// <summary>Speed of game time; 0 stops it.</summary>
    public float Scale
    {
        get => scale;
        set => scale = float.IsFinite(value) && value >= 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "A time scale is 0 or more.");
    }

    /// <summary>
    /// Real seconds for whoever gives up on others: a frame counts for one at most. What the program slept through, or needed for one frame, nobody
    /// else could use for his answer.
    /// </summary>
    public double PatientNow { get; private set; } = start;

    public long FrameCount { get; private set; }

    public long FixedCount { get; private set; }

    /// <summary>How far the frame lies between the last fixed step and the next, 0 to 1: for smooth drawing.</summary>
    public float FixedFraction => (float)Math.Clamp(fixedLag / FixedDelta, 0, 1);

    /// <summary>The seconds by which shaders move things: a moment itself is too much for their numbers, and what they move would tremble.</summary>
    internal static float PhaseOf(double moment) => (float)(moment % PhaseLength);

    /// <summary>Begins a frame; returns how many fixed steps are due in it.</summary>
    internal int Advance(float seconds)
    {
        if (!float.IsFinite(seconds) || seconds < 0)
            seconds = 0;
        realNow += seconds;
        PatientNow += Math.Min(seconds, 1);
        UnscaledDelta = Math.Min(seconds, MaxDelta);
        frameDelta = Delta = UnscaledDelta * scale;
        now += Delta;
        FrameCount++;

        fixedLag += Delta;
        // A hair of tolerance, so that frames as long as a step always have one.
        var steps = (int)((fixedLag + 1e-6) / FixedDelta);
        if (steps > MaxFixedSteps)
        {
            fixedLag = 0;
            return MaxFixedSteps;
        }
        fixedLag = Math.Max(0, fixedLag - steps * (double)FixedDelta);
        return steps;
    }

    internal void BeginFixedStep()
    {
        FixedCount++;
        Delta = FixedDelta;
    }

    internal void EndFixedStep() => Delta = frameDelta;
}
