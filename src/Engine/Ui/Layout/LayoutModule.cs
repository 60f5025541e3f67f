namespace Sixfold.Engine;

/// <summary>Settles sizes and places after all updates of a frame, only below what changed.</summary>
public sealed class LayoutModule : WorldModule
{
    private readonly HashSet<RectTransform> marked = [];
    private readonly List<RectTransform> roots = [];
    private bool isLayingOut;

    public override int Order => -50;

    /// <summary>What hangs together with this rectangle by layouts is settled anew in this frame.</summary>
    public void Mark(RectTransform rect)
    {
        if (isLayingOut || rect.Owner.IsTemplate)
            return;
        marked.Add(RootOf(rect));
    }

    /// <summary>Settles everything that is marked at once.</summary>
    public void LayOutNow()
    {
        if (marked.Count == 0 || isLayingOut)
            return;
        roots.Clear();
        roots.AddRange(marked);
        marked.Clear();
        foreach (var root in roots)
            if (!root.IsDestroyed)
                LayOut(root);
    }

    /// <summary>Settles one rectangle with all below it at once.</summary>
    public void LayOut(RectTransform rect)
    {
        isLayingOut = true;
        try
        {
            LayOut(rect, 0);
            LayOut(rect, 1);
        }
        finally
        {
            isLayingOut = false;
        }
    }

    /// <summary>
    /// The size that an object wants on an axis. Texts and layouts know what they need. Anything else wants the size of its rectangle and
    /// gives way where there is less room, except pictures that keep their shape: a sign stays as it is beside a long text.
    /// </summary>
    internal static LayoutSize SizeOf(RectTransform rect, int axis)
    {
        var size = new LayoutSize(0, rect.OwnSize[axis], 0);
        var isMeasured = false;
        LayoutElement? element = null;
        foreach (var component in rect.Owner.ComponentList)
        {
            if (!component.Enabled)
                continue;
            if (component is ILayoutItem item)
                (size, isMeasured) = (LayoutSize.Max(isMeasured ? size : default, axis == 0 ? item.Width : item.Height), true);
            else if (component is Image { KeepsShape: true })
                size = size with { Min = Math.Max(size.Min, rect.OwnSize[axis]) };
            else if (component is LayoutElement found)
                element = found;
        }
        size = element?.Override(size, axis) ?? size;
        return size with { Preferred = Math.Max(size.Min, size.Preferred) };
    }

    protected internal override void OnLayout() => LayOutNow();

    private static void LayOut(RectTransform rect, int axis)
    {
        if (!rect.Owner.IsActive)
            return;
        foreach (var component in rect.Owner.ComponentList)
            if (component is ILayoutController { SetsItself: true } controller && component.Enabled)
                controller.LayOut(axis);
        foreach (var component in rect.Owner.ComponentList)
            if (component is ILayoutController { SetsItself: false } controller && component.Enabled)
                controller.LayOut(axis);
        foreach (var child in rect.ChildList)
            if (child is RectTransform inner)
                LayOut(inner, axis);
    }

    /// <summary>The topmost of the unbroken chain of layouts above.</summary>
    private static RectTransform RootOf(RectTransform rect)
    {
        while (rect.Parent is RectTransform parent && IsLaidOut(parent))
            rect = parent;
        return rect;
    }

    private static bool IsLaidOut(RectTransform rect)
    {
        foreach (var component in rect.Owner.ComponentList)
            if (component is ILayoutController && component.Enabled)
                return true;
        return false;
    }
}
