using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <inheritdoc cref="IRoutineExecuter"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>World.StartRoutine</c>.</remarks>
public sealed class RoutineExecuter : IRoutineExecuter
{
    private static readonly PerWorld<ExecuterGo?> instance = new();

    private readonly List<Action> _tasks = [];

    public RoutineExecuter() => Instance.StartRoutine(Drain());

    public static ExecuterGo Instance
    {
        get
        {
            if (instance.Value.Exists())
                return instance.Value;
            var host = instance.Value = new SceneObject("RoutineExecuter").Add<ExecuterGo>();
            host.World.Keep(host.Owner);
            return host;
        }
    }

    public void ExecuteOnUpdate(Action action)
    {
        lock (_tasks)
            _tasks.Add(action);
    }

    public void ExecuteOnUpdate(Action? action, float wait) => ExecuteOnUpdate(() => Instance.StartRoutine(After(wait, action)));

    public Routine Execute(IEnumerator routine) => Instance.StartRoutine(routine);

    public void RemoveRoutine(Routine? routine) => routine?.Stop();

    private static IEnumerator After(float seconds, Action? action)
    {
        yield return Wait.Seconds(seconds);
        action?.Invoke();
    }

    private IEnumerator Drain()
    {
        while (true)
        {
            while (TakeNext() is { } task)
            {
                try
                {
                    task();
                }
                catch (Exception error)
                {
                    Log.Exception(error, "a queued action");
                }
            }
            yield return null;
        }
    }

    private Action? TakeNext()
    {
        lock (_tasks)
            return _tasks.Count == 0 ? null : _tasks.PopAt(0);
    }
}
