using System.Runtime.ExceptionServices;

namespace Sixfold.Online;

/// <summary>Runs callbacks so that one that throws doesn't keep the others, or later messages, from being delivered.</summary>
internal sealed class CallbackGuard
{
    private ExceptionDispatchInfo? unheard;

    public Action<Exception>? Failed { get; set; }

    /// <returns>False when it has thrown.</returns>
    public bool Run(Action callback)
    {
        try
        {
            callback();
            return true;
        }
        catch (Exception exception)
        {
            Report(exception);
            return false;
        }
    }

    public void Report(Exception exception)
    {
        if (Failed is not null)
            Failed(exception);
        else
            unheard ??= ExceptionDispatchInfo.Capture(exception);
    }

    /// <summary>Call it at the end of a dispatch: throws the first failure that no listener took.</summary>
    public void ThrowUnheard()
    {
        var first = unheard;
        unheard = null;
        first?.Throw();
    }
}
