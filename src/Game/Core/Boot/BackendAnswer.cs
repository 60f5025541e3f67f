using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Waits for the one answer of a request; without any, it goes on after a while with nothing.</summary>
internal sealed class BackendAnswer<T>(float patience = 30) : Wait
{
    private readonly double end = Time.RealNow + patience;
    private bool hasCome;

    /// <summary>Null or false for a failed request, and for one that was never answered.</summary>
    public T? Value { get; private set; }

    public override bool KeepWaiting => !hasCome && Time.RealNow < end;

    /// <summary>Hand this to the request.</summary>
    public void Take(T? value)
    {
        // Too late: the boot has gone on without it.
        if (Time.RealNow >= end)
            return;
        (Value, hasCome) = (value, true);
    }
}
