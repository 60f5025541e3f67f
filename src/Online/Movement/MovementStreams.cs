using Sixfold.Online.Wire;

namespace Sixfold.Online.Movement;

/// <summary>The movement of all objects of one room, in both directions, by view id.</summary>
internal sealed class MovementStreams
{
    /// <summary>Seconds between two updates of what a player controls himself: his character, his grenades.</summary>
    public const double PlayersInterval = 1 / 30.0;

    /// <summary>The same for bots, which all hang on one client's line.</summary>
    public const double RoomsInterval = 1 / 15.0;

    /// <summary>Seconds by which a frame may come too early and still send, or every other pause would be a frame too long.</summary>
    private const double Slack = 0.004;

    private readonly Dictionary<int, double> nextSends = [];
    private readonly Dictionary<int, MovementTrack> tracks = [];

    /// <summary>True once in each interval, for each object.</summary>
    public bool ShouldSend(int viewId, double now, double interval)
    {
        var next = nextSends.GetValueOrDefault(viewId);
        if (now < next - Slack)
            return false;

        // Keeps the rate when frames don't fall on the beat.
        nextSends[viewId] = next + interval > now ? next + interval : now + interval;
        return true;
    }

    public static void Write(WireWriter writer, int viewId, double time, in MovementState state)
    {
        writer.Int(viewId).Int((int)(uint)(time * 1000));
        MovementWire.Write(writer, state);
    }

    /// <param name="now">When it came.</param>
    /// <param name="isOthers">Says whether an object that another client controls has this id.</param>
    public void Receive(ref WireReader reader, double now, Func<int, bool> isOthers)
    {
        var viewId = reader.Int();
        var time = (uint)reader.Int() / 1000.0;
        var state = MovementWire.Read(ref reader);
        if (!isOthers(viewId))
            return;

        if (!tracks.TryGetValue(viewId, out var track))
            tracks[viewId] = track = new MovementTrack();

        track.Add(time, now, state);
    }

    public bool TrySample(int viewId, double now, out MovementState state)
    {
        state = default;
        return tracks.TryGetValue(viewId, out var track) && track.TrySample(now, out state);
    }

    public void Forget(int viewId)
    {
        tracks.Remove(viewId);
        nextSends.Remove(viewId);
    }
}
