namespace Sixfold.Engine;

/// <summary>Controls that had the keys when a view came over them or took their place: once it has closed, Tab goes on there.</summary>
internal sealed class FocusTrail(CanvasModule canvas)
{
    private readonly List<Selectable> left = [];

    public void Add(Selectable control)
    {
        left.Remove(control);
        left.Add(control);
    }

    /// <summary>Once a frame, or what was left in a scene would keep the whole of it.</summary>
    public void ForgetDestroyed() => left.RemoveAll(static control => control.IsDestroyed);

    /// <summary>The last one that can be seen again; null when there is none. What was left after it, such as a panel that has closed, is forgotten.</summary>
    public Selectable? TakeLast()
    {
        var last = left.FindLastIndex(canvas.IsReachable);
        if (last < 0)
            return null;
        var found = left[last];
        left.RemoveRange(last, left.Count - last);
        return found;
    }

    public void Clear() => left.Clear();
}
