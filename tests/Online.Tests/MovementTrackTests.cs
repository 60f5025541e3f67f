using System.Numerics;
using Sixfold.Online.Movement;

namespace Sixfold.Online.Tests;

public sealed class MovementTrackTests
{
    private const float Speed = 6;
    private const float Radius = 4;

    [Fact]
    public void A_runner_seen_over_a_lossy_distant_line_moves_smoothly_and_only_a_moment_late()
    {
        var random = new Random(3);
        var track = new MovementTrack();
        var underway = new PriorityQueue<(double Time, MovementState State), double>();
        var nextSend = 1.0;
        Vector3? last = null;
        var (largestStep, largestMiss) = (0f, 0f);
        const double Frame = 1 / 60.0;
        for (var now = 1.0; now < 61; now += Frame)
        {
            if (now >= nextSend)
            {
                nextSend += 1 / 15.0;
                if (random.NextDouble() > 0.05)
                    underway.Enqueue((now, Run(now)), now + 0.08 + random.NextDouble() * 0.02);
            }

            while (underway.TryPeek(out var update, out var arrival) && arrival <= now)
            {
                underway.Dequeue();
                track.Add(update.Time, now, update.State);
            }

            if (!track.TrySample(now, out var seen) || now < 2)
                continue;

            largestStep = Math.Max(largestStep, Vector3.Distance(seen.Position, last ?? seen.Position));
            last = seen.Position;

            // Somewhere on the way he took within the last quarter of a second.
            largestMiss = Math.Max(largestMiss, Enumerable.Range(0, 26).Min(back => Vector3.Distance(seen.Position, Run(now - back / 100.0).Position)));
        }

        Assert.InRange(largestStep, 0, Speed * (float)Frame * 1.6f);
        Assert.InRange(largestMiss, 0, 0.12f);
    }

    [Fact]
    public void Late_and_doubled_updates_change_nothing_and_a_jump_is_not_slid_through()
    {
        var track = new MovementTrack();
        track.Add(1, 1, At(0, 0));
        track.Add(1.1, 1.1, At(1, 0));
        track.Add(1.05, 1.1, At(500, 0));
        track.Add(1.1, 1.1, At(500, 0));
        track.Add(1.2, 1.2, At(100, 1));
        track.Add(99, 1.2, At(500, 1));

        var seen = Enumerable.Range(0, 60).Select(frame => track.TrySample(1.1 + frame * 0.01, out var state) ? state.Position.X : -1).ToArray();
        Assert.All(seen, x => Assert.True(x is >= 0 and <= 1 or 100, $"{x}"));
        Assert.Equal(100, seen[^1]);

        static MovementState At(float x, byte jump) => new() { Position = new Vector3(x, 0, 0), Jump = jump };
    }

    /// <summary>As on a radio link: for a second nothing comes, then everything at once and in its order.</summary>
    [Fact]
    public void Who_was_held_up_once_is_seen_as_early_as_before_and_stands_meanwhile()
    {
        const double Frame = 1 / 60.0, Way = 0.05, Stop = 5, Resume = 6;
        var track = new MovementTrack();
        var underway = new Queue<(double Time, double Arrival)>();
        var late = new List<(double Now, double Late)>();
        for (var frame = 60; frame < 600; frame++)
        {
            var now = frame * Frame;
            if (frame % 2 == 0)
                underway.Enqueue((now, now is > Stop and < Resume ? Resume + Way : now + Way));
            while (underway.TryPeek(out var update) && update.Arrival <= now)
            {
                underway.Dequeue();
                track.Add(update.Time, now, new MovementState { Position = new Vector3((float)update.Time, 0, 0), Velocity = Vector3.UnitX });
            }

            if (!track.TrySample(now, out var seen))
                continue;

            late.Add((now, now - seen.Position.X));
            if (now is > Stop + 0.5 and < Resume)
                Assert.Equal(Vector3.Zero, seen.Velocity);
        }

        var before = late.Where(moment => moment.Now < Stop).Max(moment => moment.Late);
        Assert.All(late.Where(moment => moment.Now > Resume + 0.6), moment => Assert.InRange(moment.Late, 0, before + 0.02));
    }

    private static MovementState Run(double time)
    {
        var angle = (float)time * Speed / Radius;
        var (sin, cos) = MathF.SinCos(angle);
        return new MovementState { Position = new Vector3(cos, 0, sin) * Radius, Velocity = new Vector3(-sin, 0, cos) * Speed };
    }
}
