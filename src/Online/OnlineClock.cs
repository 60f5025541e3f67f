using System.Diagnostics;

namespace Sixfold.Online;

/// <summary>
/// By which clients and servers count their waits. It goes with the machine's clock, unless a test hurries it: then what takes
/// minutes between people takes seconds.
/// </summary>
internal static class OnlineClock
{
    private static volatile Pace pace = new(1, Stopwatch.GetTimestamp(), Stopwatch.GetTimestamp());

    /// <summary>Seconds here for each real one, for all in this process.</summary>
    public static double Speed
    {
        get => pace.Speed;
        set => pace = new Pace(value, Stopwatch.GetTimestamp(), Timestamp);
    }

    /// <summary>
    /// Real time for which a silent other side counts as present. Not hurried by itself: a machine that is busy with a level is silent, too.
    /// </summary>
    public static TimeSpan LongestSilence { get; set; } = TimeSpan.FromSeconds(5);

    /// <summary>In the units of <see cref="Stopwatch"/>.</summary>
    public static long Timestamp => pace.Now;

    public static long Milliseconds => Timestamp / (Stopwatch.Frequency / 1000);

    public static TimeSpan GetElapsedTime(long start) => Stopwatch.GetElapsedTime(start, Timestamp);

    /// <summary>For what only knows the machine's clock.</summary>
    public static TimeSpan InRealTime(TimeSpan time) => time / Speed;

    private sealed record Pace(double Speed, long RealStart, long Start)
    {
        public long Now => Start + (long)((Stopwatch.GetTimestamp() - RealStart) * Speed);
    }
}
