namespace Sixfold.Game.Core;

/// <summary>Calls back once after a delay in real time, also while the game's time stands still.</summary>
public interface IDelayedCallService : IService
{
    /// <param name="delay">Seconds; 0 runs in the next pass. A callback that asks for itself with 0 never lets the frame end.</param>
    /// <param name="callback">What to call.</param>
    /// <param name="checkNull">Skips the call when the object the method belongs to is gone by then. Not for lambdas.</param>
    void DelayedCall(float delay, Action callback, bool checkNull = false);

    void DoInMainThread(Action callback);

    /// <summary>Drops every pending call of this method.</summary>
    void RemoveDelayedCallsTo(Action callback);
}
