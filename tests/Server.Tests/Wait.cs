using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Sixfold.Server.Tests;

/// <summary>Frames for tests: polls everyone until something holds.</summary>
internal static class Wait
{
    /// <param name="seconds">Of <see cref="Patience"/>.</param>
    public static void Until(Func<bool> isDone, Action frame, double seconds = 15, [CallerArgumentExpression(nameof(isDone))] string what = "")
    {
        var patience = new Patience(seconds);
        while (!isDone())
        {
            Assert.True(patience.Lasts(), $"Still not so after {seconds} s: {what}");
            Thread.Sleep(2);
            frame();
        }
    }

    /// <returns>Seconds that the longest frame took. What is measured meanwhile may be late by as much, as others have the machine then.</returns>
    public static double For(double seconds, Action frame)
    {
        var longest = 0.0;
        var start = Stopwatch.GetTimestamp();
        for (var last = start; Stopwatch.GetElapsedTime(start).TotalSeconds < seconds;)
        {
            Thread.Sleep(2);
            frame();
            var now = Stopwatch.GetTimestamp();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
        }
        return longest;
    }

    /// <summary>Keeps this thread, to which a world belongs. An await would leave it.</summary>
    public static void For(Func<Task> work) => Task.Run(work).GetAwaiter().GetResult();
}
