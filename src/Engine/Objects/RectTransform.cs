using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// A rectangle of the interface. Its edges hang on anchors, fractions of the parent's rectangle; y grows upwards.
/// Where the anchors of an axis coincide the size is fixed, else it follows the parent.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2 pivot = new(0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100);
    private float depth;
    private Vector2 size;
    private Vector2 ownSize = new(100);
    private Transform? sizedIn;
    private bool hasSize;

    /// <summary>Raised when the size may have changed, also through a parent's, or a child came, went or changed its size.</summary>
    public event Action<RectTransform>? Changed;

    [Authored]
    public Vector2 AnchorMin { get => anchorMin; set => SetSizing(ref anchorMin, value); }

    [Authored]
    public Vector2 AnchorMax { get => anchorMax; set => SetSizing(ref anchorMax, value); }

    /// <summary>The fixed point of position, rotation and scale, as a fraction of the own rectangle.</summary>
    [Authored]
    public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

    /// <summary>Where the pivot lies, seen from its place between the anchors.</summary>
    [Authored]
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Set(ref anchoredPosition, value); }

    /// <summary>What the size is more than the distance of the anchors.</summary>
    [Authored]
    public Vector2 SizeDelta { get => sizeDelta; set => SetSizing(ref sizeDelta, value); }

    /// <summary>The lower left corner, seen from the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var max = OffsetMax;
            SetOffsets(value, max);
        }
    }

    /// <summary>The upper right corner, seen from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>Width and height.</summary>
    public Vector2 Size
    {
        get
        {
            if (hasSize && sizedIn == Parent)
                return size;
            size = anchorMin == anchorMax ? sizeDelta : ParentSize * (anchorMax - anchorMin) + sizeDelta;
            (hasSize, sizedIn) = (true, Parent);
            return size;
        }
    }

    /// <summary>Lower left corner, seen from the pivot.</summary>
    public Vector2 Min => -pivot * Size;

    /// <summary>Upper right corner, seen from the pivot.</summary>
    public Vector2 Max => (Vector2.One - pivot) * Size;

    public override Vector3 LocalPosition
    {
        get => new(AnchorPoint + anchoredPosition, depth);
        set
        {
            depth = value.Z;
            anchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
            Touch();
        }
    }

    private bool FollowsSize => anchorMin != anchorMax;

    private Vector2 ParentSize => Parent is RectTransform parent ? parent.Size : Vector2.Zero;

    /// <summary>Where the pivot would lie with anchored position 0, in the parent's space.</summary>
    private Vector2 AnchorPoint =>
        Parent is RectTransform parent ? parent.Min + parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot) : Vector2.Zero;

    /// <summary>Fixes the size whatever the anchors are.</summary>
    public void SetSize(Vector2 value) => SizeDelta = value - ParentSize * (anchorMax - anchorMin);

    /// <summary>Fixes the width (axis 0) or height (axis 1).</summary>
    public void SetSize(int axis, float value)
    {
        var delta = sizeDelta;
        delta[axis] = value - ParentSize[axis] * (anchorMax[axis] - anchorMin[axis]);
        SizeDelta = delta;
    }

    /// <summary>
    /// A screen point in this rectangle's own space, seen from the pivot. Null when the canvas lies in the world and the point
    /// looks past its plane.
    /// </summary>
    public Vector2? ScreenToLocal(Vector2 screenPoint) => ScreenToLocal(screenPoint, Owner.GetInParents<Canvas>()?.Root);

    internal Vector2? ScreenToLocal(Vector2 screenPoint, Canvas? root)
    {
        if (root is not { IsInWorld: true } || (root.Camera ?? Camera.Main) is not { } camera)
        {
            var flat = ToLocal(new Vector3(screenPoint, Position.Z));
            return new Vector2(flat.X, flat.Y);
        }
        var (from, direction) = camera.ScreenRay(screenPoint);
        var normal = Forward;
        var slope = Vector3.Dot(direction, normal);
        var distance = Vector3.Dot(Position - from, normal) / slope;
        if (MathF.Abs(slope) < 1e-6f || distance < 0)
            return null;
        var hit = ToLocal(from + direction * distance);
        return new Vector2(hit.X, hit.Y);
    }

    public bool ContainsScreenPoint(Vector2 screenPoint)
    {
        if (ScreenToLocal(screenPoint) is not { } at)
            return false;
        var (min, max) = (Min, Max);
        return at.X >= min.X && at.Y >= min.Y && at.X <= max.X && at.Y <= max.Y;
    }

    /// <summary>Corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var (min, max) = (Min, Max);
        corners[0] = ToWorld(new Vector3(min, 0));
        corners[1] = ToWorld(new Vector3(min.X, max.Y, 0));
        corners[2] = ToWorld(new Vector3(max, 0));
        corners[3] = ToWorld(new Vector3(max.X, min.Y, 0));
    }

    /// <summary>The fixed size it was given by anyone but a layout; 0 along an axis that follows the parent.</summary>
    internal Vector2 OwnSize => ownSize;

    /// <summary>For layouts: so far from the parent's left or top edge, this long; its own size is kept in mind.</summary>
    internal void LayOut(int axis, float from, float length)
    {
        var edge = axis == 0 ? 0f : 1f;
        var place = axis == 0 ? from + length * pivot.X : -from - length * (1 - pivot.Y);
        if (anchorMin[axis] == edge && anchorMax[axis] == edge && sizeDelta[axis] == length && anchoredPosition[axis] == place)
            return;
        var isResized = Size[axis] != length;
        anchorMin[axis] = anchorMax[axis] = edge;
        sizeDelta[axis] = length;
        anchoredPosition[axis] = place;
        Touch();
        if (isResized)
            ForgetSize();
        else
            hasSize = false;
    }

    /// <summary>For layouts: changes the length and keeps the pivot in place and the own size in mind.</summary>
    internal void Resize(int axis, float length)
    {
        if (Size[axis] == length)
            return;
        sizeDelta[axis] = length - ParentSize[axis] * (anchorMax[axis] - anchorMin[axis]);
        Touch();
        ForgetSize();
    }

    internal override void TakePlaceOf(Transform other)
    {
        var rect = (RectTransform)other;
        (anchorMin, anchorMax, pivot) = (rect.anchorMin, rect.anchorMax, rect.pivot);
        (anchoredPosition, sizeDelta, depth) = (rect.anchoredPosition, rect.sizeDelta, rect.depth);
        (ownSize, hasSize) = (rect.ownSize, false);
        base.TakePlaceOf(other);
    }

    private protected override void OnParentChanged()
    {
        Owner.Get<Canvas>()?.OnParentChanged(this);
        ForgetSize();
    }

    protected internal override void OnChildrenChanged() => TellChange();

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        var newSize = max - min;
        anchoredPosition = min + newSize * pivot;
        Touch();
        SizeDelta = newSize;
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Touch();
    }

    private void SetSizing(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        ownSize = new Vector2(anchorMin.X == anchorMax.X ? sizeDelta.X : 0, anchorMin.Y == anchorMax.Y ? sizeDelta.Y : 0);
        Touch();
        ForgetSize();
        if (Parent is RectTransform parent)
            parent.TellChange();
    }

    /// <summary>The window itself may have caused the change, and wouldn't catch a listener's error.</summary>
    private void TellChange()
    {
        try
        {
            Changed?.Invoke(this);
        }
        catch (Exception error)
        {
            Log.Exception(error, $"a listener of {Owner.Name}'s rectangle");
        }
    }

    /// <summary>Those below that follow the size have changed with it: all of them, before the first listener asks where something is.</summary>
    private void ForgetSize()
    {
        ForgetSizes();
        TellSizes();
    }

    private void ForgetSizes()
    {
        hasSize = false;
        foreach (var child in ChildList)
            if (child is RectTransform { FollowsSize: true } rect)
                rect.ForgetSizes();
    }

    private void TellSizes()
    {
        TellChange();
        foreach (var child in ChildList)
            if (child is RectTransform { FollowsSize: true } rect)
                rect.TellSizes();
    }
}
