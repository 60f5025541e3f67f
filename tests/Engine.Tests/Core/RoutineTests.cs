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
        Assert.Equal(30.5, Time.Now - LateClock.Start, 3);
        Time.Scale = 0;
        test.Frames(1, 1);
        Assert.Equal(30.5, Time.Now - LateClock.Start, 3);
        Assert.Equal(31.5, Time.RealNow - LateClock.Start, 3);
    }

    [Fact]
    public void A_routine_may_stop_itself_and_go_on_later_at_every_depth()
    {
        using var test = new TestWorld();
        var host = new SceneObject("Host").Add<Recorder>();
        Routine? running = null;
        var steps = Outer();
        running = host.StartRoutine(steps);
        test.Frames(3);
        Assert.Equal("inner 2", host.Said[^1]);

        running = host.StartRoutine(steps);
        Assert.Equal("inner 3", host.Said[^1]);
        host.Owner.SetActive(false);
        host.Owner.SetActive(true);
        running = host.StartRoutine(steps);
        Assert.Equal("done", host.Said[^1]);
        Assert.False(running.IsRunning);
        host.StartRoutine(steps);
        test.Frames(2);
        Assert.Equal(1, host.Said.Count(s => s == "done"));

        IEnumerator Outer()
        {
            yield return Middle();
            host.Say("done");
        }

        IEnumerator Middle()
        {
            yield return Inner();
        }

        IEnumerator Inner()
        {
            yield return null;
            host.Say("inner 1");
            yield return null;
            host.Say("inner 2");
            running!.Stop();
            yield return null;
            host.Say("inner 3");
            yield return Wait.Seconds(100);
        }
    }

    [Fact]
    public void A_routine_taken_up_again_from_inside_itself_goes_on()
    {
        using var test = new TestWorld();
        var host = new SceneObject("Host").Add<Recorder>();
        IEnumerator steps = null!;
        steps = Outer();
        host.StartRoutine(steps);
        test.Frames(6);
        Assert.Equal(["inner 1", "inner 2", "inner 3", "done"], host.Said.Where(s => s.StartsWith("inner", StringComparison.Ordinal) || s == "done"));

        IEnumerator Outer()
        {
            yield return Inner();
            host.Say("done");
        }

        IEnumerator Inner()
        {
            host.Say("inner 1");
            yield return null;
            host.Owner.SetActive(false);
            host.Owner.SetActive(true);
            host.StartRoutine(steps);
            host.Say("inner 2");
            yield return null;
            host.Say("inner 3");
        }
    }

    [Fact]
    public void Whoever_waits_for_a_routine_goes_on_when_its_host_is_switched_off()
    {
        using var test = new TestWorld();
        var group = new SceneObject("Group").Add<Recorder>();
        var list = new SceneObject("List").Add<Recorder>();
        var filling = group.Count(5);
        list.StartRoutine(Fill());
        test.Frames(1);
        group.Owner.SetActive(false);
        test.Frames(1);
        Assert.Equal("filled", list.Said[^1]);

        // The same iterator as a step of another routine goes on where it was.
        group.Owner.SetActive(true);
        list.StartRoutine(Wrap());
        test.Frames(4);
        Assert.Equal(["3", "4", "5"], group.Said[^3..]);

        IEnumerator Fill()
        {
            yield return group.StartRoutine(Around(filling));
            list.Say("filled");
        }

        IEnumerator Wrap()
        {
            yield return filling;
        }

        static IEnumerator Around(IEnumerator inner)
        {
            yield return inner;
        }
    }

    [Fact]
    [Provokes("torn routine")]
    [Provokes("A routine can't wait for a String")]
    public void An_error_ends_its_routine_alone_and_never_reaches_who_started_it()
    {
        using var test = new TestWorld();
        var host = new SceneObject("Host").Add<Recorder>();
        host.StartRoutine(Fail(0));
        host.StartRoutine(Fail(2));
        host.StartRoutine(Ask());
        var wrong = host.StartRoutine(Odd());
        host.StartRoutine(host.Count(4));
        test.Frames(4);
        Assert.Equal("4", host.Said[^1]);
        Assert.False(wrong.IsRunning);
        Assert.Equal(3, test.Errors.Count(e => e.Contains("torn routine")));

        static IEnumerator Fail(int frames)
        {
            for (var i = 0; i < frames; i++)
                yield return null;
            throw new InvalidOperationException("torn routine");
        }

        static IEnumerator Ask()
        {
            yield return Wait.Until(() => throw new InvalidOperationException("torn routine"));
        }

        static IEnumerator Odd()
        {
            yield return "a text";
        }
    }

    [Fact]
    public void Waits_of_no_time_take_a_frame_and_stopped_time_holds_only_its_own()
    {
        using var test = new TestWorld();
        var seen = new List<string>();
        test.World.StartRoutine(Each("zero", Wait.Seconds(0)));
        test.World.StartRoutine(Each("end", Wait.FrameEnd));
        test.World.StartRoutine(Each("fixed", Wait.FixedStep));
        test.World.StartRoutine(Each("real", Wait.RealSeconds(0.02f)));
        test.World.StartRoutine(Each("game", Wait.Seconds(0.02f)));
        test.Frames(2, 0.04f);
        Assert.Equal((2, 2, 4), (Times("zero"), Times("end"), Times("fixed")));

        seen.Clear();
        Time.Scale = 0;
        test.Frames(3, 0.04f);
        Assert.Equal((3, 3, 0, 3, 0), (Times("zero"), Times("end"), Times("fixed"), Times("real"), Times("game")));

        int Times(string what) => seen.Count(s => s == what);

        IEnumerator Each(string what, Wait wait)
        {
            while (true)
            {
                yield return wait;
                seen.Add(what);
            }
        }
    }

    [Fact]
    public void Calls_missed_in_a_stall_are_not_made_up_for()
    {
        using var test = new TestWorld();
        var host = new SceneObject("Host").Add<Ticker>();
        host.CallLater(host.Add, 1, 1);
        test.Frames(1, 50);
        test.Frames(10);
        Assert.Equal(1, host.Ticks);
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
