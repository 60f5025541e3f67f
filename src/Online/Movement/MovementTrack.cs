using System.Numerics;

namespace Sixfold.Online.Movement;

/// <summary>
/// Smooths the movement of one object that another client controls. It is drawn so late that the next update has usually
/// come; when one is missing it runs on for a moment, and slides back to the truth afterwards.
/// All times are seconds on the room's clock.
/// </summary>
internal sealed class MovementTrack
{
    private const int Capacity = 32;

    /// <summary>Longest time that an object runs on without news.</summary>
    private const float LongestGuess = 0.25f;

    /// <summary>A wrong guess fades to about a third in this time.</summary>
    private const double ErrorFade = 0.1;

    /// <summary>How fast the delay follows the network, in seconds each second; slow enough not to be seen as speed.</summary>
    private const double DelayRate = 0.05;

    /// <summary>One update in so many may come too late. The object runs on for it, instead of being drawn later all the time.</summary>
    private const int Stragglers = 20;

    private readonly (double Time, MovementState State)[] updates = new (double, MovementState)[Capacity];
    private int count;

    /// <summary>How late the last updates came, the newest in place of the oldest; and the same in order.</summary>
    private readonly double[] delays = new double[2 * Stragglers], sorted = new double[2 * Stragglers];
    private int arrivals;
    private double lastArrival;
    private double lateness;

    /// <summary>Between two updates, as the other client sends them.</summary>
    private double interval = MovementStreams.PlayersInterval;
    private double delay;
    private double lastSampled;
    private double lastShown;
    private Vector3 error;

    /// <summary>Takes an update over, unless a newer one is there.</summary>
    /// <param name="time">When it was so.</param>
    /// <param name="now">When the news came.</param>
    public void Add(double time, double now, in MovementState state)
    {
        if (count > 0 && time <= updates[count - 1].Time)
            return;

        // A time in the future would stay the newest for ever.
        if (time > now + 1)
            return;

        var before = count > 0 ? Evaluate(lastShown) : default;
        if (count > 0)
            interval += (Math.Min(time - updates[count - 1].Time, 2 * interval) - interval) / 16;
        if (count == Capacity)
            Array.Copy(updates, 1, updates, 0, --count);

        updates[count++] = (time, state);
        NoteDelay(now - time, now);
        if (count == 1)
        {
            delay = TargetDelay;
            lastShown = now - delay;
            lastSampled = now;
        }
        else
        {
            var after = Evaluate(lastShown);
            error = before.Jump == after.Jump && state.Jump == after.Jump ? error + before.Position - after.Position : default;
        }
    }

    public bool TrySample(double now, out MovementState state)
    {
        state = default;
        if (count == 0)
            return false;

        var passed = Math.Max(0, now - lastSampled);
        lastSampled = now;
        delay += Math.Clamp(TargetDelay - delay, -passed * DelayRate, passed * DelayRate);
        error *= (float)Math.Exp(-passed / ErrorFade);

        var shown = Math.Max(lastShown, now - delay);
        var jumped = Evaluate(lastShown).Jump;
        lastShown = shown;
        state = Evaluate(shown);
        if (state.Jump != jumped)
            error = default;

        state.Position += error;
        return true;
    }

    /// <summary>By then nearly every update has come, and a little more than the time to the next one.</summary>
    private double TargetDelay => lateness + interval * 1.2;

    /// <summary>What a line has held up comes all at once, and is one delay, not many.</summary>
    private void NoteDelay(double seconds, double now)
    {
        var isHeldUp = now - lastArrival < interval / 8;
        lastArrival = now;
        if (isHeldUp)
            return;

        delays[arrivals++ % delays.Length] = seconds;
        var known = Math.Min(arrivals, delays.Length);
        Array.Copy(delays, sorted, known);
        Array.Sort(sorted, 0, known);
        lateness = sorted[known - 1 - known / Stragglers];
    }

    private MovementState Evaluate(double time)
    {
        var next = count;
        while (next > 0 && updates[next - 1].Time > time)
            next--;

        if (next == 0)
            return updates[0].State;

        ref var from = ref updates[next - 1];
        if (next == count)
        {
            var guessed = from.State;
            guessed.Position += guessed.Velocity * (float)Math.Min(time - from.Time, LongestGuess);
            // It stands there from then on, and its legs with it.
            if (time - from.Time > LongestGuess)
                guessed.Velocity = Vector3.Zero;
            return guessed;
        }

        ref var to = ref updates[next];
        return from.State.Jump == to.State.Jump
            ? Blend(from.State, to.State, (float)((time - from.Time) / (to.Time - from.Time)))
            : from.State;
    }

    private static MovementState Blend(in MovementState from, in MovementState to, float amount)
    {
        var state = from;
        state.Position = Vector3.Lerp(from.Position, to.Position, amount);
        state.Velocity = Vector3.Lerp(from.Velocity, to.Velocity, amount);
        state.Yaw = from.Yaw + MathF.IEEERemainder(to.Yaw - from.Yaw, 360) * amount;
        state.Pitch = from.Pitch + MathF.IEEERemainder(to.Pitch - from.Pitch, 360) * amount;
        return state;
    }
}
