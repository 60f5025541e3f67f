using System.Collections;

namespace Sixfold.Engine.Tests;

public sealed class RoutineTests
{
    [Fact]
    public void Waits_last_as_long_as_they_say()
    {
        using var test = new TestWorld();
        var host = new SceneObject("Host").Add<Recorder>();
        var flag = false;
        var routine = host.StartRoutine(Steps());
        Assert.Equal("begin", host.Said[^1]);
        test.Frames(1);
        Assert.Equal("after a frame and at its end", host.Said[^1]);
        test.Frames(5, 0.1f);
        Assert.Equal("after half a second", host.Said[^1]);
        test.Frames(3);
        flag = true;
        test.Frames(1);
        Assert.Equal(["after the flag", "1"], host.Said[^2..]);
        test.Frames(3);
        Assert.Equal(["1", "2", "3", "end"], host.Said[^4..]);
        Assert.False(routine.IsRunning);

        IEnumerator Steps()
        {
            host.Say("begin");
            yield return null;
            yield return Wait.FrameEnd;
            host.Say("after a frame and at its end");
            yield return Wait.Seconds(0.5f);
            host.Say("after half a second");
            yield return Wait.Until(() => flag);
            host.Say("after the flag");
            yield return host.Count(3);
            host.Say("end");
        }
    }

    [Fact]
    public void A_routine_ends_with_its_objects_activity_and_goes_on_where_it_was()
    {
        using var test = new TestWorld();
        var host = new SceneObject("Host").Add<Recorder>();
        var steps = Outer();
        host.StartRoutine(steps);
        test.Frames(1);
        host.Owner.SetActive(false);
        test.Frames(5);
        Assert.Equal(["2", "disable"], host.Said[^2..]);
        host.Owner.SetActive(true);
        host.StartRoutine(steps);
        test.Frames(5);
        Assert.Equal(["3", "4", "done"], host.Said[^3..]);

        IEnumerator Outer()
        {
            yield return host.Count(4);
            host.Say("done");
        }
    }

    [Fact]
    public void Started_by_name_stopped_by_name()
    {
        using var test = new TestWorld();
        var host = new SceneObject("Host").Add<Ticker>();
        host.StartRoutine("Tick");
        host.StartRoutine("Tick");
        test.Frames(2);
        Assert.Equal(6, host.Ticks);
        host.StopRoutines("Tick");
        test.Frames(2);
        Assert.Equal(6, host.Ticks);
    }

    [Fact]
    public void Repeating_calls_go_on_while_inactive_and_end_with_the_component()
    {
        using var test = new TestWorld();
        var host = new SceneObject("Host").Add<Ticker>();
        host.CallLater(host.Add, 0.1f, 0.1f);
        host.Owner.SetActive(false);
        test.Frames(10, 0.1f);
        Assert.InRange(host.Ticks, 9, 10);
        var before = host.Ticks;
        host.Owner.Destroy();
        test.Frames(5, 0.1f);
        Assert.Equal(before, host.Ticks);
    }

    [Fact]
    public void Fixed_steps_keep_their_length_and_are_not_all_caught_up()
    {
        using var test = new TestWorld();
        test.Frames(10, 0.05f);
        Assert.Equal(25, test.World.Clock.FixedCount);
        test.Frames(1, 30);
        Assert.Equal(25 + Clock.MaxFixedSteps, test.World.Clock.FixedCount);
        Assert.Equal(30.5f, Time.Now, 3);
        Time.Scale = 0;
        test.Frames(1, 1);
        Assert.Equal(30.5f, Time.Now, 3);
        Assert.Equal(31.5, Time.RealNow, 3);
    }

    private sealed class Ticker : Component
    {
        public int Ticks { get; private set; }

        public void Add() => Ticks++;

        private IEnumerator Tick()
        {
            while (true)
            {
                Ticks++;
                yield return null;
            }
        }
    }
}
