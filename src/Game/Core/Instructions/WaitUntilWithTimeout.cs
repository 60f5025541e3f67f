using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Waits while the predicate holds, at most so many seconds of game time.
/// Only for whoever builds on the game, which itself uses <c>Wait</c>.
/// </summary>
public sealed class WaitUntilWithTimeout : Wait
{
    private readonly Func<bool> _predicate;
    private readonly OperationResult? _result;
    private readonly double _timeOutTime;

    /// <param name="predicate">True while still busy.</param>
    /// <param name="timeOutS">Seconds of game time.</param>
    /// <param name="result">Tells a time-out from a normal end.</param>
    public WaitUntilWithTimeout(Func<bool> predicate, float timeOutS, OperationResult? result = null)
    {
        if (result is not null)
            result.Error = null;
        (_predicate, _result, _timeOutTime) = (predicate, result, Time.Now + timeOutS);
    }

    public override bool KeepWaiting
    {
        get
        {
            if (Time.Now < _timeOutTime)
                return _predicate();
            if (_result is not null)
                _result.Error = new TimeoutException("Operation timed out");
            return false;
        }
    }
}
