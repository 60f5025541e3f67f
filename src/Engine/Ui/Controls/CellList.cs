using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// A long list that makes only the cells in sight and uses them again. It lies on a <see cref="ScrollView"/> and runs along the
/// axis that scrolls; its source says how many there are, how long each is and fills them.
/// </summary>
public sealed class CellList : Component
{
    private readonly List<CellView> active = [];
    private readonly List<CellView> spare = [];
    private readonly List<float> starts = [];
    private ICellSource? source;
    private ScrollView? scroll;

    public float spacing;

    /// <summary>Room before the first and after the last cell.</summary>
    public Vector2 padding;

    /// <summary>Setting it loads the cells.</summary>
    public ICellSource? Source
    {
        get => source;
        set
        {
            source = value;
            TakeOver();
            Reload();
        }
    }

    public ScrollView Scroll => scroll ??= Get<ScrollView>() ?? throw new InvalidOperationException($"{this} needs a scroll view beside it.");

    /// <summary>Cells in use, in their order.</summary>
    public IReadOnlyList<CellView> ActiveCells => active;

    public int Count => Math.Max(0, starts.Count - 1);

    private int Axis => Scroll.Vertical ? 1 : 0;

    /// <summary>For the source: a cell made from this template, used again when one is free.</summary>
    public T GetCellView<T>(T template) where T : CellView
    {
        for (var i = spare.Count - 1; i >= 0; i--)
        {
            if (spare[i].Template != template)
                continue;
            var free = (T)spare[i];
            spare.RemoveAt(i);
            free.Owner.SetActive(true);
            return free;
        }
        var made = template.Copy(Scroll.Content);
        made.Template = template;
        made.Owner.SetActive(true);
        return made;
    }

    /// <summary>Asks the source for everything anew; the place stays as far as it can.</summary>
    public void Reload()
    {
        while (active.Count > 0)
            Free(active.Count - 1);
        starts.Clear();
        if (source is null)
            return;
        var count = source.GetNumberOfCells(this);
        var at = padding.X;
        for (var i = 0; i < count; i++)
        {
            starts.Add(at);
            at += source.GetCellViewSize(this, i) + spacing;
        }
        starts.Add(at);
        var size = Scroll.Content.Size;
        size[Axis] = Math.Max(0, at - (count > 0 ? spacing : 0) + padding.Y);
        Scroll.Content.SetSize(size);
        Refresh();
    }

    /// <summary>
    /// Scrolls to a cell: the point at <paramref name="cellOffset"/> of it comes to <paramref name="listOffset"/> of the view,
    /// both 0 to 1. With seconds it glides there.
    /// </summary>
    public void Jump(int dataIndex, float listOffset = 0, float cellOffset = 0, bool usesSpacing = true, float seconds = 0)
    {
        if (dataIndex < 0 || dataIndex >= Count)
            return;
        var length = starts[dataIndex + 1] - starts[dataIndex] - spacing;
        var target = starts[dataIndex] - (usesSpacing ? spacing : 0) * (1 - cellOffset) + length * cellOffset;
        var room = Scroll.Viewport.Size[Axis];
        var way = Scroll.Content.Size[Axis] - room;
        var part = way > 0 ? Math.Clamp((target - room * listOffset) / way, 0, 1) : 0;
        var to = Axis == 1 ? 1 - part : part;
        Tween.Stop(this);
        Tween.Value(this, Scroll.NormalizedPosition[Axis], to, seconds, value =>
        {
            var place = Scroll.NormalizedPosition;
            place[Axis] = value;
            Scroll.NormalizedPosition = place;
            Refresh();
        }, Ease.OutCubic).InRealTime();
    }

    protected internal override void OnLateFrame() => Refresh();

    /// <summary>The cells' places and the content's length are its own business now, not that of layouts.</summary>
    private void TakeOver()
    {
        foreach (var component in Scroll.Content.Owner.ComponentList)
            if (component is ILayoutController)
                component.Enabled = false;
    }

    private void Refresh()
    {
        if (source is null || Count == 0)
            return;
        var (from, to) = Visible();
        var first = Math.Clamp(IndexAt(from), 0, Count - 1);
        var last = Math.Clamp(IndexAt(to), first, Count - 1);
        for (var i = active.Count - 1; i >= 0; i--)
            if (active[i].DataIndex < first || active[i].DataIndex > last)
                Free(i);
        for (var index = first; index <= last; index++)
        {
            var at = index - first;
            if (at < active.Count && active[at].DataIndex == index)
                continue;
            var cell = source.GetCellView(this, index, at);
            cell.DataIndex = index;
            active.Insert(Math.Min(at, active.Count), cell);
            // Tab goes through them as they lie among the content's children.
            cell.Transform.SiblingIndex = at == 0 ? 0 : int.MaxValue;
            Place(cell, index);
        }
    }

    /// <summary>What part of the content is in sight, from its beginning.</summary>
    private (float From, float To) Visible()
    {
        var room = Scroll.Viewport.Size[Axis];
        var hidden = Math.Max(0, Scroll.Content.Size[Axis] - room);
        var part = Scroll.NormalizedPosition[Axis];
        var from = hidden * (Axis == 1 ? 1 - part : part);
        return (from, from + room);
    }

    private int IndexAt(float place)
    {
        var found = starts.BinarySearch(place);
        return found >= 0 ? found : ~found - 1;
    }

    private void Place(CellView cell, int index)
    {
        var rect = (RectTransform)cell.Transform;
        var length = starts[index + 1] - starts[index] - spacing;
        if (Axis == 1)
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new Vector2(0, 1), Vector2.One, new Vector2(0.5f, 1));
            rect.SizeDelta = new Vector2(0, length);
            rect.AnchoredPosition = new Vector2(0, -starts[index]);
        }
        else
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, new Vector2(0, 1), new Vector2(0, 0.5f));
            rect.SizeDelta = new Vector2(length, 0);
            rect.AnchoredPosition = new Vector2(starts[index], 0);
        }
    }

    private void Free(int at)
    {
        var cell = active[at];
        active.RemoveAt(at);
        cell.DataIndex = -1;
        if (cell.IsDestroyed)
            return;
        cell.Owner.SetActive(false);
        spare.Add(cell);
    }
}
