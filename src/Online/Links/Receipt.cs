namespace Sixfold.Online.Links;

/// <summary>Says whether a message has arrived.</summary>
internal sealed class Receipt
{
    private volatile bool hasArrived;

    public bool HasArrived
    {
        get => hasArrived;
        set => hasArrived = value;
    }
}
