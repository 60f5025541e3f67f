using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// A value on its way to another over time. Made by <see cref="Value(float, float, float, Action{float}, Ease, float)"/> and
/// <see cref="TweenExtensions"/>; routines can wait for it. The last step gives exactly the end value. A tween whose target
/// was destroyed ends without a word.
/// </summary>
public sealed class Tween : Wait
{
    private readonly Action<Vector4> apply;
    private readonly Vector4 to;
    private readonly float seconds;
    private readonly Ease ease;
    private readonly Func<Vector4>? readStart;
    private Vector4 from;
    private float delay;
    private double elapsed;
    private int rounds = 1;
    private LoopKind loopKind;
    private Action<float>? step;
    private Action? end;
    private bool isRealTime;
    private bool hasBegun;
    private bool hasJumped;

    private Tween(EngineObject? target, Func<Vector4>? readStart, Vector4 from, Vector4 to, float seconds, Action<Vector4> apply, Ease ease, float delay)
    {
        (Target, this.readStart, this.from, this.to) = (target, readStart, from, to);
        (this.seconds, this.apply, this.ease, this.delay) = (float.IsFinite(seconds) ? Math.Max(0, seconds) : 0, apply, ease, delay);
    }

    /// <summary>What is moved; the tween ends with it.</summary>
    public EngineObject? Target { get; }

    /// <summary>False once it arrived, was stopped or lost its target.</summary>
    public bool IsRunning { get; private set; } = true;

    public override bool KeepWaiting => IsRunning;

    /// <summary>Any number, handed to <paramref name="step"/> each frame. With 0 seconds and no delay the end value comes at once.</summary>
    public static Tween Value(float from, float to, float seconds, Action<float> step, Ease ease = Ease.Linear, float delay = 0) =>
        Value(null, from, to, seconds, step, ease, delay);

    /// <summary>A number that belongs to an object: the tween ends with it and <see cref="Stop(EngineObject)"/> finds it.</summary>
    public static Tween Value(EngineObject? target, float from, float to, float seconds, Action<float> step, Ease ease = Ease.Linear, float delay = 0) =>
        Start(new Tween(target, null, new Vector4(from), new Vector4(to), seconds, v => step(v.X), ease, delay));

    /// <summary>Stops every tween of an object or component where it is; without end callbacks, children go on.</summary>
    public static void Stop(EngineObject target)
    {
        if (World.HasCurrent)
            World.Current.Module<TweenModule>().StopAll(target);
    }

    /// <summary>The start value is read when the delay is over.</summary>
    internal static Tween To(EngineObject target, Func<Vector4> read, Vector4 to, float seconds, Action<Vector4> apply, Ease ease, float delay) =>
        Start(new Tween(target, read, default, to, seconds, apply, ease, delay));

    /// <summary>How many times it runs; -1 is for ever.</summary>
    public Tween Loops(int count, LoopKind kind = LoopKind.Restart)
    {
        (rounds, loopKind) = (count, kind);
        return this;
    }

    /// <summary>Runs on at time scale 0.</summary>
    public Tween InRealTime()
    {
        isRealTime = true;
        return this;
    }

    /// <summary>Called each step with the way done, 0 to 1.</summary>
    public Tween OnStep(Action<float> callback)
    {
        step += callback;
        return this;
    }

    /// <summary>Called once, when it arrived; not when it was stopped or its target is gone.</summary>
    public Tween OnEnd(Action callback)
    {
        end += callback;
        return this;
    }

    public void Stop() => IsRunning = false;

    internal bool IsOf(EngineObject thing) => Target == thing || (Target is Component component && component.Owner == thing) || (thing is Component of && Target == of.Owner);

    internal void Advance(Clock clock)
    {
        if (Target is { IsDestroyed: true })
        {
            IsRunning = false;
            return;
        }
        elapsed += isRealTime ? clock.UnscaledDelta : clock.Delta;
        if (elapsed + 1e-5f < delay)
            return;
        Begin();
        var time = elapsed - delay;
        var round = seconds > 0 ? (int)Math.Min(int.MaxValue, (time + 1e-5) / seconds) : 1;
        if (rounds >= 0 && round >= rounds)
        {
            Arrive();
            return;
        }
        if (seconds <= 0)
            return;
        Apply(round, Math.Clamp((float)(time / seconds - round), 0, 1));
    }

    private static Tween Start(Tween tween)
    {
        if (tween is { seconds: 0, delay: <= 0 })
        {
            tween.Begin();
            tween.Apply(0, 1);
            tween.hasJumped = true;
        }
        World.Current.Module<TweenModule>().Add(tween);
        return tween;
    }

    private void Begin()
    {
        if (hasBegun)
            return;
        hasBegun = true;
        if (readStart is not null)
            from = readStart();
    }

    private void Arrive()
    {
        IsRunning = false;
        // What came at once may have been changed since: that change stays.
        if (hasJumped && rounds == 1)
            step?.Invoke(1);
        else
            Apply(Math.Max(0, rounds - 1), 1);
        end?.Invoke();
    }

    private void Apply(int round, float t)
    {
        var isBack = loopKind == LoopKind.BackAndForth && round % 2 == 1;
        if (isBack)
            t = 1 - t;
        var way = ease.At(t);
        var value = loopKind == LoopKind.Add ? from + (to - from) * (way + round) : way == 1 ? to : from + (to - from) * way;
        apply(value);
        step?.Invoke(way);
    }
}
