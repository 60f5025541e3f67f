using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Places the children of its object. Inactive ones and those that ignore layouts are passed over.</summary>
public abstract class LayoutGroup : Component, ILayoutItem, ILayoutController
{
    [Authored] private Vector4 padding;
    [Authored] private Alignment alignment;

    private protected readonly List<RectTransform> Items = [];

    /// <summary>Room at the edges: left, bottom, right, top.</summary>
    public Vector4 Padding { get => padding; set => Set(ref padding, value); }

    /// <summary>Where the children gather when there is room left.</summary>
    public Alignment Alignment { get => alignment; set => Set(ref alignment, value); }

    public LayoutSize Width => Measure(0);

    public LayoutSize Height => Measure(1);

    bool ILayoutController.SetsItself => false;

    void ILayoutController.LayOut(int axis)
    {
        Collect();
        LayOut(axis);
    }

    private protected abstract LayoutSize Measure(int axis);

    private protected abstract void LayOut(int axis);

    protected internal override void OnEnable()
    {
        ((RectTransform)Transform).Changed += World.Module<LayoutModule>().Mark;
        Mark();
    }

    protected internal override void OnDisable()
    {
        ((RectTransform)Transform).Changed -= World.Module<LayoutModule>().Mark;
        Mark();
    }

    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Mark();
    }

    private protected void Collect()
    {
        Items.Clear();
        foreach (var child in Transform.ChildList)
            if (child is RectTransform rect && child.Owner.IsActive && child.Owner.Get<LayoutElement>() is not { IgnoresLayout: true, Enabled: true })
                Items.Add(rect);
    }

    private protected float PaddingOf(int axis) => axis == 0 ? padding.X + padding.Z : padding.Y + padding.W;

    /// <summary>Room before the first child: on the left, or at the top.</summary>
    private protected float PaddingBefore(int axis) => axis == 0 ? padding.X : padding.W;

    /// <summary>Share of the free room that lies before the children.</summary>
    private protected float AlignmentOf(int axis) => axis == 0 ? (int)alignment % 3 / 2f : (int)alignment / 3 / 2f;

    private void Mark()
    {
        if ((State & LifeState.Created) != 0 && !Owner.IsDestroyed)
            World.Module<LayoutModule>().Mark((RectTransform)Transform);
    }
}
