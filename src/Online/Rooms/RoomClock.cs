using System.Diagnostics;

namespace Sixfold.Online.Rooms;

/// <summary>The room's clock as this client reckons it: never runs backwards, and corrects itself too slowly to be seen.</summary>
internal sealed class RoomClock
{
    private const double AskInterval = 1;

    /// <summary>At first the clock asks more often, because its first estimate is the worst.</summary>
    private const double FirstAskInterval = 0.1;
    private const int FirstAsks = 5;

    /// <summary>Seconds of correction for each second that passes.</summary>
    private const double SlewRate = 0.05;
    private const double LargestSlew = 0.5;

    private readonly Queue<(double RoundTrip, double Offset)> answers = new();
    private double offset;
    private double target;
    private double lastStep;
    private double lastTime;
    private double nextAsk;
    private int asked;

    public RoomClock(double time, double roundTrip)
    {
        lastStep = Local;
        offset = target = time + roundTrip / 2 - Local;
    }

    public double Time
    {
        get
        {
            Step();
            return lastTime = Math.Max(lastTime, Local + offset);
        }
    }

    private static double Local => OnlineClock.Timestamp / (double)Stopwatch.Frequency;

    /// <summary>Sets the clock back by a pause that must not count. Only for a room without other members.</summary>
    public void Skip(double seconds)
    {
        offset -= seconds;
        target -= seconds;
    }

    /// <summary>True when it is time to ask the server what time it is.</summary>
    public bool ShouldAsk()
    {
        if (Local < nextAsk)
            return false;

        nextAsk = Local + (asked++ < FirstAsks ? FirstAskInterval : AskInterval);
        return true;
    }

    /// <param name="asked">Timestamp that went out with the question.</param>
    /// <param name="time">The server's answer.</param>
    /// <param name="waited">Seconds for which the answer has waited here since it arrived.</param>
    public void Answer(long asked, double time, double waited)
    {
        var roundTrip = OnlineClock.GetElapsedTime(asked).TotalSeconds - waited;
        if (roundTrip is < 0 or > 10)
            return;

        // The quickest answer is the most exact: it was probably not held up in one direction only.
        answers.Enqueue((roundTrip, time + roundTrip / 2 + waited - Local));
        if (answers.Count > 10)
            answers.Dequeue();

        target = answers.MinBy(answer => answer.RoundTrip).Offset;
    }

    private void Step()
    {
        var now = Local;
        var error = target - offset;
        var step = (now - lastStep) * SlewRate;
        offset = Math.Abs(error) > LargestSlew ? target : offset + Math.Clamp(error, -step, step);
        lastStep = now;
    }
}
