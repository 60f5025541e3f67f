using Sixfold.Engine;

namespace Sixfold.Game.Boot;

/// <summary>Waits for the one answer of a request; without any, it goes on after a while with nothing.</summary>
internal sealed class BackendAnswer<T>(float patience = 30) : Wait
{
    private readonly double end = Time.PatientNow + patience;
    private bool hasCome;
    private bool isTooLate;

    /// <summary>Null or false for a failed request, and for one that was never answered.</summary>
    public T? Value { get; private set; }

    public override bool KeepWaiting
    {
        get
        {
            isTooLate = !hasCome && Time.PatientNow >= end;
            return !hasCome && !isTooLate;
        }
    }

    /// <summary>Hand this to the request.</summary>
    public void Take(T? value)
    {
        // The boot may have gone on without it.
        if (!isTooLate)
            (Value, hasCome) = (value, true);
    }
}
