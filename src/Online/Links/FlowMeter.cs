using System.Diagnostics;

namespace Sixfold.Online.Links;

/// <summary>Tells a lively client from one that floods: so much a second, and a store of some seconds for bursts.</summary>
internal struct FlowMeter(double perSecond, double burstSeconds)
{
    private readonly double rate = perSecond;
    private readonly double most = perSecond * burstSeconds;
    private double left = perSecond * burstSeconds;
    private long last = OnlineClock.Timestamp;

    /// <returns>False when it is too much; that costs nothing.</returns>
    public bool Take(double amount)
    {
        var now = OnlineClock.Timestamp;
        left = Math.Min(most, left + Stopwatch.GetElapsedTime(last, now).TotalSeconds * rate);
        last = now;
        if (left < amount)
            return false;

        left -= amount;
        return true;
    }
}
