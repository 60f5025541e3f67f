using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Sixfold.Server.Tests;

/// <summary>Frames for tests: polls everyone until something holds.</summary>
internal static class Wait
{
    public static void Until(Func<bool> isDone, Action frame, double seconds = 15, [CallerArgumentExpression(nameof(isDone))] string what = "")
    {
        var start = Stopwatch.GetTimestamp();
        while (!isDone())
        {
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < seconds, $"Still not so after {seconds} s: {what}");
            Thread.Sleep(2);
            frame();
        }
    }

    public static void For(double seconds, Action frame)
    {
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < seconds; Thread.Sleep(2))
            frame();
    }

    /// <summary>Keeps this thread, to which a world belongs. An await would leave it.</summary>
    public static void For(Func<Task> work) => Task.Run(work).GetAwaiter().GetResult();
}
