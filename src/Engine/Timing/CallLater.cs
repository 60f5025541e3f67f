namespace Sixfold.Engine;

/// <summary>Pending and repeating calls of components, in game time.</summary>
internal sealed class CallLater(World world)
{
    private readonly List<Entry> entries = [];

    public void Add(Component host, Action action, float seconds, float interval) =>
        entries.Add(new Entry(host, action, world.Clock.Now + seconds, interval, world.Clock.FrameCount));

    public void Remove(Component host, Action action)
    {
        for (var i = 0; i < entries.Count; i++)
            if (entries[i].Host == host && entries[i].Action == action)
                entries[i] = entries[i] with { Host = null };
    }

    public void Run()
    {
        var now = world.Clock.Now + Clock.Tolerance;
        var frame = world.Clock.FrameCount;
        var count = entries.Count;
        for (var i = 0; i < count; i++)
        {
            var entry = entries[i];
            if (entry.Host is null || entry.At > now || entry.AskedIn == frame)
                continue;
            if (entry.Host.IsDestroyed)
            {
                entries[i] = entry with { Host = null };
                continue;
            }
            // Calls missed in a stall are dropped, not made up for in the frames after it.
            var next = entry.At + entry.Interval;
            entries[i] = entry.Interval > 0 ? entry with { At = next > now ? next : now + entry.Interval } : entry with { Host = null };
            try
            {
                entry.Action();
            }
            catch (Exception error)
            {
                Log.Exception(error, entry.Host, entry.Action.Method.Name);
            }
        }
        entries.RemoveAll(static e => e.Host is null);
    }

    private readonly record struct Entry(Component? Host, Action Action, double At, float Interval, long AskedIn);
}
