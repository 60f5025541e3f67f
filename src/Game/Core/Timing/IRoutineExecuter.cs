using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Runs work on the main thread for objects that are no components.
/// Only for whoever builds on the game, which itself uses <c>World.StartRoutine</c>.
/// </summary>
public interface IRoutineExecuter
{
    /// <summary>In the next frame, in the order asked. From any thread.</summary>
    void ExecuteOnUpdate(Action action);

    /// <param name="action">What to do.</param>
    /// <param name="wait">Seconds of game time after the next frame.</param>
    void ExecuteOnUpdate(Action? action, float wait);

    Routine Execute(IEnumerator routine);

    void RemoveRoutine(Routine? routine);
}
