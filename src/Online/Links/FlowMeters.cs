namespace Sixfold.Online.Links;

/// <summary>A <see cref="FlowMeter"/> for each name or place. Safe to call from any thread.</summary>
/// <param name="burst">How much may come at once.</param>
internal sealed class FlowMeters<TKey>(double perSecond, double burst)
    where TKey : notnull
{
    /// <summary>With more of them than this, those are forgotten that have been quiet for so long that their limit is whole again.</summary>
    private const int TidyCount = 1000;

    private readonly Dictionary<TKey, (FlowMeter Meter, long Last)> meters = [];
    private int nextTidying = TidyCount;

    /// <returns>False when it is too much; that costs nothing.</returns>
    public bool Take(TKey key, double amount = 1)
    {
        lock (meters)
        {
            if (meters.Count >= nextTidying)
                Tidy();

            var meter = meters.TryGetValue(key, out var known) ? known.Meter : new FlowMeter(perSecond, burst / perSecond);
            var isFine = meter.Take(amount);
            meters[key] = (meter, OnlineClock.Milliseconds);
            return isFine;
        }
    }

    private void Tidy()
    {
        var whole = OnlineClock.Milliseconds - (long)(1000 * burst / perSecond);
        foreach (var (key, (_, last)) in meters)
        {
            if (last < whole)
                meters.Remove(key);
        }

        nextTidying = Math.Max(TidyCount, 2 * meters.Count);
    }
}
