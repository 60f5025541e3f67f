using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Shows where a scroll view is and moves it. Its handle is anchored in the bar's rectangle; hidden when all is in sight.</summary>
public sealed class ScrollBar : Component, IPointerDown, IPotentialDrag, IDrag
{
    public ScrollView? scroll;
    public RectTransform? handle;
    public bool isUpright = true;

    private float grabbedAt;

    void IPointerDown.OnPointerDown(PointerEvent pointer)
    {
        if (handle is null || Place(pointer) is not { } at)
            return;
        var axis = isUpright ? 1 : 0;
        var (from, to) = (handle.AnchorMin[axis], handle.AnchorMax[axis]);
        grabbedAt = at >= from && at <= to ? at - from : (to - from) / 2;
        Follow(at);
    }

    void IPotentialDrag.OnPotentialDrag(PointerEvent pointer) => pointer.NeedsThreshold = false;

    void IDrag.OnDrag(PointerEvent pointer)
    {
        if (Place(pointer) is { } at)
            Follow(at);
    }

    protected internal override void OnLateFrame()
    {
        if (scroll is null || handle is null)
            return;
        var axis = isUpright ? 1 : 0;
        var length = scroll.Content.Size[axis];
        var share = length > 0 ? Math.Clamp(scroll.Viewport.Size[axis] / length, 0.08f, 1) : 1;
        handle.Owner.SetActive(share < 0.999f);
        var from = scroll.NormalizedPosition[axis] * (1 - share);
        handle.AnchorMin = isUpright ? new Vector2(0, from) : new Vector2(from, 0);
        handle.AnchorMax = isUpright ? new Vector2(1, from + share) : new Vector2(from + share, 1);
    }

    private float? Place(PointerEvent pointer)
    {
        var rect = (RectTransform)Transform;
        var axis = isUpright ? 1 : 0;
        return rect.ScreenToLocal(pointer.Position) is { } at ? (at[axis] - rect.Min[axis]) / rect.Size[axis] : null;
    }

    private void Follow(float at)
    {
        var axis = isUpright ? 1 : 0;
        var share = handle!.AnchorMax[axis] - handle.AnchorMin[axis];
        if (share >= 1)
            return;
        var place = scroll!.NormalizedPosition;
        place[axis] = Math.Clamp((at - grabbedAt) / (1 - share), 0, 1);
        scroll.NormalizedPosition = place;
    }
}
