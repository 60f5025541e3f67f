/*
 * Lays children out in a row or column: along MainAxis their sizes add up and share the room,
 * across it each is sized and aligned alone. Measure answers when LayoutModule.SizeOf asks for
 * Width or Height, and LayOut places the children in the size the rectangle has by then. Both take
 * child sizes from the private SizeOf, so the control and expand settings count alike in each.
 */
namespace Sixfold.Engine;

/// <summary>One child after the other along one axis.</summary>
public abstract class LinearLayout : LayoutGroup
{
    [Authored] private float spacing;
    [Authored] private bool controlsWidth = true;
    [Authored] private bool controlsHeight = true;
    [Authored] private bool expandsWidth;
    [Authored] private bool expandsHeight;

    public float Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>Gives children the width they ask for and squeezes or stretches them as there is room; else they keep theirs.</summary>
    public bool ControlsWidth { get => controlsWidth; set => Set(ref controlsWidth, value); }

    public bool ControlsHeight { get => controlsHeight; set => Set(ref controlsHeight, value); }

    /// <summary>Shares out the width that is left over, also to children that don't ask for it.</summary>
    public bool ExpandsWidth { get => expandsWidth; set => Set(ref expandsWidth, value); }

    public bool ExpandsHeight { get => expandsHeight; set => Set(ref expandsHeight, value); }

    private protected abstract int MainAxis { get; }

    private protected override LayoutSize Measure(int axis)
    {
        // Refilled here because an outer layout can ask for the size before this one's LayOut
        // runs.
        Collect();
        var total = new LayoutSize();
        for (var i = 0; i < Items.Count; i++)
        {
            var size = SizeOf(Items[i], axis);
            total = axis != MainAxis
                ? LayoutSize.Max(total, size)
                : new LayoutSize(total.Min + size.Min, total.Preferred + size.Preferred, total.Flexible + size.Flexible);
        }
        // Three children have two gaps; Math.Max keeps an empty list from counting -1.
        var extra = PaddingOf(axis) + (axis == MainAxis ? spacing * Math.Max(0, Items.Count - 1) : 0);
        return new LayoutSize(total.Min + extra, total.Preferred + extra, total.Flexible);
    }

    private protected override void LayOut(int axis)
    {
        var room = ((RectTransform)Transform).Size[axis] - PaddingOf(axis);
        if (axis == MainAxis)
            LayOutAlong(axis, room);
        else
            LayOutAcross(axis, room);
    }

    private void LayOutAlong(int axis, float room)
    {
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var item in Items)
        {
            var size = SizeOf(item, axis);
            min += size.Min;
            preferred += size.Preferred;
            flexible += size.Flexible;
        }
        room -= spacing * Math.Max(0, Items.Count - 1);
        // Between least and wanted size all give way alike; room beyond that goes to the elements that ask for it.
        var fraction = preferred > min ? Math.Clamp((room - min) / (preferred - min), 0, 1) : 1;
        var rest = Math.Max(0, room - preferred);
        // Flexible children use up the rest, so alignment shifts the row only when none is
        // flexible.
        var at = PaddingBefore(axis) + (flexible > 0 ? 0 : Math.Max(0, rest) * AlignmentOf(axis));
        foreach (var item in Items)
        {
            var size = SizeOf(item, axis);
            // Without spacing, room 100 for two children of least 20 and preferred 80 gives
            // fraction (100 - 40) / (160 - 40) = 0.5, so each gets 50. With less room than 40 they
            // stay at 20 and overrun the end.
            var length = size.Min + (size.Preferred - size.Min) * fraction;
            var slot = length + (flexible > 0 ? rest * size.Flexible / flexible : 0);
            if (Controls(axis))
                item.LayOut(axis, at, slot);
            else
                item.LayOut(axis, at + (slot - length) * AlignmentOf(axis), length);
            at += slot + spacing;
        }
    }

    private void LayOutAcross(int axis, float room)
    {
        foreach (var item in Items)
        {
            var size = SizeOf(item, axis);
            // Math.Clamp throws if its minimum exceeds its maximum; LayoutModule.SizeOf prevents
            // that by raising Preferred to at least Min.
            var length = size.Flexible > 0 ? Math.Max(size.Min, room) : Math.Clamp(room, size.Min, size.Preferred);
            if (!Controls(axis))
                length = item.OwnSize[axis];
            // A child larger than the room gets a negative offset: 140 in 100, centred, starts 20
            // before the padded area.
            item.LayOut(axis, PaddingBefore(axis) + (room - length) * AlignmentOf(axis), length);
        }
    }

    private LayoutSize SizeOf(RectTransform item, int axis)
    {
        // Equal least and preferred sizes keep an uncontrolled child from being squeezed.
        var size = Controls(axis) ? LayoutModule.SizeOf(item, axis) : new LayoutSize(item.OwnSize[axis], item.OwnSize[axis], 0);
        return (axis == 0 ? expandsWidth : expandsHeight) ? size with { Flexible = Math.Max(1, size.Flexible) } : size;
    }

    private bool Controls(int axis) => axis == 0 ? controlsWidth : controlsHeight;
}
