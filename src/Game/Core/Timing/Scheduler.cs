using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Calls in game time that belong to no component. Stop the answer to cancel one.</summary>
public static class Scheduler
{
    /// <summary>Once, at the earliest in the next frame.</summary>
    public static Routine After(float seconds, Action action) => World.Current.StartRoutine(Once(seconds, action));

    private static IEnumerator Once(float seconds, Action action)
    {
        yield return Wait.Seconds(seconds);
        action();
    }
}
