/*
 * Runs tweens in a TestWorld and checks the values they reach, the callbacks they call and how
 * routines that wait for them go on. A tween starts with the call that makes it and then moves as
 * test.Frames lets time pass. The frame counts are therefore matched to delays and durations: 50
 * frames make one second.
 */
using System.Collections;
using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class TweenTests
{
    [Fact]
    public void A_tween_waits_moves_and_arrives_exactly()
    {
        using var test = new TestWorld();
        var thing = new SceneObject("Thing").Transform;
        var ends = 0;
        thing.TweenPosition(new Vector3(0.1f, 0.3f, 7), 0.33f, Ease.OutBack, delay: 0.1f).OnEnd(() => ends++);
        test.Frames(4);
        Assert.Equal(Vector3.Zero, thing.Position);
        test.Frames(10);
        // OutBack shoots past its target before it settles, so Z may be above 7 here.
        Assert.InRange(thing.Position.Z, 1, 9);
        test.Frames(9);
        Assert.Equal(new Vector3(0.1f, 0.3f, 7), thing.Position);
        Assert.Equal(1, ends);

        // Without a duration the value is set within the call. X is then put back to 0 and has to
        // stay there, so the tween mustn't write again.
        thing.TweenLocalX(4, 0).OnEnd(() => ends++);
        Assert.Equal(4, thing.Position.X);
        thing.Position = default;
        test.Frames(1);
        Assert.Equal((0, 2), (thing.Position.X, ends));
    }

    [Fact]
    public void Loops_go_on_from_where_they_ended_and_turn_beyond_full_circles()
    {
        using var test = new TestWorld();
        var values = new List<float>();
        Tween.Value(0, 10, 0.1f, values.Add).Loops(3, LoopKind.Add);
        var wheel = new SceneObject("Wheel").Transform;
        wheel.TweenTurn(Vector3.UnitZ, -450, 1).Loops(-1, LoopKind.Add);
        test.Frames(20);
        Assert.Equal(30, values[^1]);
        Assert.Equal(values.Order(), values);
        test.Frames(30);
        // One loop ends at -450, which is -90 after a full circle. Two end at -900, half a turn,
        // which can be read as 180 or -180.
        Assert.Equal(-90, wheel.LocalAngles.Z, 0.1f);
        test.Frames(50);
        Assert.Equal(180, MathF.Abs(wheel.LocalAngles.Z), 0.1f);
    }

    [Fact]
    public void A_tween_ends_quietly_with_its_target_and_routines_wait_for_it()
    {
        using var test = new TestWorld();
        var thing = new SceneObject("Thing");
        var other = new SceneObject("Other");
        var said = new List<string>();
        thing.Transform.TweenScale(2, 1).OnEnd(() => said.Add("never"));
        var stopped = other.Transform.TweenLocalY(5, 1).OnEnd(() => said.Add("never"));
        test.World.StartRoutine(Steps());
        test.Frames(5);
        // The tween ends with its target and without its OnEnd, yet the routine that waits for it
        // goes on.
        thing.Destroy();
        Tween.Stop(other);
        test.Frames(60);
        Assert.False(stopped.IsRunning);
        Assert.InRange(other.Transform.Position.Y, 0.1f, 3);
        Assert.Equal(["waited", "end", "on"], said);
        Assert.Equal(0, test.World.Module<TweenModule>().Count);

        IEnumerator Steps()
        {
            yield return thing.Transform.TweenPosition(Vector3.One, 1);
            said.Add("waited");
            yield return Tween.Value(0, 1, 0.2f, _ => { }).OnEnd(() => said.Add("end"));
            said.Add("on");
        }
    }
}
