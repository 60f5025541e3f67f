using System.Diagnostics;

namespace Sixfold.Server.Tests;

/// <summary>
/// How long a test waits for something. It is counted by frames, and a frame that takes long counts for little: on a machine that is busy
/// with other things a test waits longer instead of failing.
/// </summary>
internal sealed class Patience(double seconds)
{
    private const double LongestFrame = 0.02;

    private double left = seconds;
    private long last = Stopwatch.GetTimestamp();

    /// <summary>Once a frame.</summary>
    /// <returns>False when it is at its end.</returns>
    public bool Lasts()
    {
        var now = Stopwatch.GetTimestamp();
        left -= Math.Min(LongestFrame, Stopwatch.GetElapsedTime(last, now).TotalSeconds);
        last = now;
        return left > 0;
    }
}
