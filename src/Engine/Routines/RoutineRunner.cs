using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Sixfold.Engine;

/// <summary>Steps all routines of a world at their places in the frame.</summary>
public sealed class RoutineRunner
{
    private readonly World world;
    private readonly List<Routine>[] byStage = [[], [], [], []];
    private readonly ConditionalWeakTable<IEnumerator, Stack<IEnumerator>> interrupted = [];
    private readonly long[] rounds = new long[4];

    /// <summary>Those taking a step right now, the innermost last.</summary>
    private readonly List<Routine> stepping = [];

    internal RoutineRunner(World world) => this.world = world;

    internal Routine Start(IEnumerator steps, Component? host, string? method = null, FrameStage stage = FrameStage.Frame)
    {
        ArgumentNullException.ThrowIfNull(steps);
        if (TakeUpFromInside(steps, host) is { } same)
            return same;
        if (!interrupted.TryGetValue(steps, out var stack))
        {
            stack = new Stack<IEnumerator>();
            stack.Push(steps);
        }
        else
        {
            interrupted.Remove(steps);
        }
        var routine = new Routine(this, stack, host, method ?? MethodOf(steps), stage);
        if (host is not null && (host.IsDestroyed || !host.Owner.IsActiveInHierarchy))
        {
            Log.Warning($"{host} can't start {routine.Method}: its object is not active.");
            routine.Stop();
            return routine;
        }
        if (host is not null)
            (host.Routines ??= []).Add(routine);
        Step(routine);
        Settle(routine);
        return routine;
    }

    /// <summary>
    /// A step may switch its own object off and on, and then the object's hook starts the iterator again. An iterator can't be stepped
    /// while it runs, so the routine that runs it simply goes on.
    /// </summary>
    private Routine? TakeUpFromInside(IEnumerator steps, Component? host)
    {
        foreach (var routine in stepping)
        {
            if (routine.First != steps || routine.Host != host || host is { Owner.IsActiveInHierarchy: false })
                continue;
            if (!routine.IsRunning)
            {
                interrupted.Remove(steps);
                routine.GoOn();
                host?.Routines?.Add(routine);
            }
            return routine;
        }
        return null;
    }

    private void Step(Routine routine)
    {
        stepping.Add(routine);
        routine.Step(world.Clock);
        stepping.RemoveAt(stepping.Count - 1);
    }

    /// <summary>Every wait lasts at least into the next round of its stage that begins after the step.</summary>
    private void Settle(Routine routine)
    {
        if (!routine.IsRunning)
        {
            routine.Host?.Routines?.Remove(routine);
            return;
        }
        routine.SteppedIn = routine.Stage == FrameStage.Frame ? world.Clock.FrameCount : rounds[(int)routine.Stage];
        byStage[(int)routine.Stage].Add(routine);
    }

    internal void Run(FrameStage stage)
    {
        var round = ++rounds[(int)stage];
        var list = byStage[(int)stage];
        var count = list.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var routine = list[i];
            if (!routine.IsRunning)
            {
                routine.Host?.Routines?.Remove(routine);
                continue;
            }
            var isSameFrame = stage == FrameStage.Frame ? routine.SteppedIn == world.Clock.FrameCount : routine.SteppedIn == round;
            if (isSameFrame || !IsDue(routine))
            {
                list[kept++] = routine;
                continue;
            }
            Step(routine);
            if (routine.IsRunning && routine.Stage == stage)
            {
                routine.SteppedIn = stage == FrameStage.Frame ? world.Clock.FrameCount : round;
                list[kept++] = routine;
            }
            else
            {
                Settle(routine);
            }
        }
        if (kept < count)
            list.RemoveRange(kept, count - kept);
    }

    internal void StopAll(Component host)
    {
        if (host.Routines is not { Count: > 0 } routines)
            return;
        foreach (var routine in routines)
            routine.Stop();
        routines.Clear();
    }

    internal void Stop(Component host, string method)
    {
        if (host.Routines is null)
            return;
        foreach (var routine in host.Routines)
            if (routine.Method == method)
                routine.Stop();
    }

    /// <summary>Keeps where a stopped routine was, so that starting its iterator again goes on there.</summary>
    internal void Remember(IEnumerator first, Stack<IEnumerator> steps)
    {
        if (steps.Count > 1)
            interrupted.AddOrUpdate(first, steps);
    }

    internal static IEnumerator Call(Component host, string method)
    {
        for (var type = host.GetType(); type is not null; type = type.BaseType)
        {
            var found = type.GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly, Type.EmptyTypes);
            if (found is not null && typeof(IEnumerator).IsAssignableFrom(found.ReturnType))
                return (IEnumerator)found.Invoke(host, null)!;
        }
        throw new ArgumentException($"{host.GetType().Name} has no routine {method}().", nameof(method));
    }

    private bool IsDue(Routine routine)
    {
        try
        {
            return routine.IsDue(world.Clock);
        }
        catch (Exception error)
        {
            Log.Exception(error, routine.Method ?? "a wait");
            routine.Stop();
            return false;
        }
    }

    /// <summary>The compiler names an iterator's class after its method: &lt;Name&gt;d__1.</summary>
    private static string? MethodOf(IEnumerator steps)
    {
        var name = steps.GetType().Name;
        var end = name.IndexOf('>');
        return name.StartsWith('<') && end > 1 ? name[1..end] : null;
    }
}
