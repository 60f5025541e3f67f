using System.Collections;

namespace Sixfold.Engine;

/// <summary>A running routine: the handle to stop it, and something another routine can wait for.</summary>
public sealed class Routine : Wait
{
    private readonly RoutineRunner runner;
    private readonly FrameStage restingStage;
    private Stack<IEnumerator> steps;
    private Wait? waitingFor;
    private double wakesAt;
    private bool isRealTime;

    internal Routine(RoutineRunner runner, Stack<IEnumerator> steps, Component? host, string? method, FrameStage stage)
    {
        this.runner = runner;
        this.steps = steps;
        First = steps.Last();
        Host = host;
        Method = method;
        restingStage = Stage = stage;
    }

    /// <summary>False once it ended, failed or was stopped.</summary>
    public bool IsRunning { get; private set; } = true;

    /// <summary>An exception ended it.</summary>
    public bool HasFailed { get; private set; }

    public override bool KeepWaiting => IsRunning;

    /// <summary>The iterator it was started with.</summary>
    internal IEnumerator First { get; }

    internal Component? Host { get; }

    internal string? Method { get; }

    internal FrameStage Stage { get; private set; }

    /// <summary>The frame or frame end in which it last took a step; it takes none twice in one.</summary>
    internal long SteppedIn { get; set; }

    public void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        runner.Remember(First, steps);
    }

    /// <summary>Takes back a stop that came from inside its present step.</summary>
    internal void GoOn() => IsRunning = true;

    /// <summary>True when the wait is over.</summary>
    internal bool IsDue(Clock clock)
    {
        if (wakesAt > 0 && (isRealTime ? clock.RealNow : clock.Now) < wakesAt - Clock.Tolerance)
            return false;
        return waitingFor is null || !waitingFor.KeepWaiting;
    }

    internal void Step(Clock clock)
    {
        waitingFor = null;
        wakesAt = 0;
        try
        {
            while (IsRunning)
            {
                var at = steps.Peek();
                if (!at.MoveNext())
                {
                    steps.Pop();
                    if (steps.Count == 0)
                    {
                        IsRunning = false;
                        return;
                    }
                    continue;
                }
                if (at.Current is IEnumerator inner)
                {
                    steps.Push(inner);
                    continue;
                }
                Rest(at.Current, clock);
                return;
            }
        }
        catch (Exception error)
        {
            (IsRunning, HasFailed) = (false, true);
            steps = new Stack<IEnumerator>();
            if (Host is not null)
                Log.Exception(error, Host, Method ?? "a routine");
            else
                Log.Exception(error, "a routine");
        }
    }

    private void Rest(object? on, Clock clock)
    {
        Stage = restingStage;
        switch (on)
        {
            case null:
                return;
            case StageWait wait:
                Stage = wait.Stage;
                return;
            case SecondsWait wait:
                isRealTime = wait.IsReal;
                wakesAt = (wait.IsReal ? clock.RealNow : clock.Now) + wait.Length;
                return;
            case Wait wait:
                waitingFor = wait;
                return;
            default:
                throw new InvalidOperationException($"A routine can't wait for a {on.GetType().Name}.");
        }
    }
}
