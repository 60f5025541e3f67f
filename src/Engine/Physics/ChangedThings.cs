namespace Sixfold.Engine;

/// <summary>Things whose changes wait to be taken over. What changes while that happens waits for the next time.</summary>
internal sealed class ChangedThings<T>
{
    private List<T> waiting = [];
    private List<T> taken = [];

    public int Count => waiting.Count;

    public void Add(T thing) => waiting.Add(thing);

    public void Remove(T thing) => waiting.Remove(thing);

    /// <summary>To be emptied by the caller.</summary>
    public List<T> Take()
    {
        (waiting, taken) = (taken, waiting);
        return taken;
    }

    public List<T>.Enumerator GetEnumerator() => waiting.GetEnumerator();
}
