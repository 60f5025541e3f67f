namespace Sixfold.Online.Links;

/// <summary>Says whether a message has arrived, with all its parts.</summary>
internal sealed class Receipt
{
    /// <summary>The last part, and all others that were sent and aren't confirmed.</summary>
    private int missing = 1;

    public bool HasArrived => Volatile.Read(ref missing) == 0;

    /// <summary>A part leaves that isn't the last one.</summary>
    public void Extend() => Interlocked.Increment(ref missing);

    /// <summary>A part has arrived.</summary>
    public void Confirm() => Interlocked.Decrement(ref missing);
}
