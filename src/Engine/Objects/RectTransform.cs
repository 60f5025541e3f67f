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

    /// <summary>Raised, for whoever lays out, when the size may have changed or a child came, went or moved.</summary>
    public event Action<RectTransform>? Changed;

    [Authored]
    public Vector2 AnchorMin { get => anchorMin; set => Set(ref anchorMin, value); }

    [Authored]
    public Vector2 AnchorMax { get => anchorMax; set => Set(ref anchorMax, value); }

    /// <summary>The fixed point of position, rotation and scale, as a fraction of the own rectangle.</summary>
    [Authored]
    public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

    /// <summary>Where the pivot lies, seen from its place between the anchors.</summary>
    [Authored]
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Set(ref anchoredPosition, value); }

    /// <summary>What the size is more than the distance of the anchors.</summary>
    [Authored]
    public Vector2 SizeDelta { get => sizeDelta; set => Set(ref sizeDelta, value); }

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
    public Vector2 Size => anchorMin == anchorMax ? sizeDelta : ParentSize * (anchorMax - anchorMin) + sizeDelta;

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

    private Vector2 ParentSize => Parent is RectTransform parent ? parent.Size : Vector2.Zero;

    /// <summary>Where the pivot would lie with anchored position 0, in the parent's space.</summary>
    private Vector2 AnchorPoint =>
        Parent is RectTransform parent ? parent.Min + parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot) : Vector2.Zero;

    /// <summary>Fixes the size whatever the anchors are.</summary>
    public void SetSize(Vector2 value) => SizeDelta = value - ParentSize * (anchorMax - anchorMin);

    /// <summary>Corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var (min, max) = (Min, Max);
        corners[0] = ToWorld(new Vector3(min, 0));
        corners[1] = ToWorld(new Vector3(min.X, max.Y, 0));
        corners[2] = ToWorld(new Vector3(max, 0));
        corners[3] = ToWorld(new Vector3(max.X, min.Y, 0));
    }

    internal override void TakePlaceOf(Transform other)
    {
        var rect = (RectTransform)other;
        (anchorMin, anchorMax, pivot) = (rect.anchorMin, rect.anchorMax, rect.pivot);
        (anchoredPosition, sizeDelta, depth) = (rect.anchoredPosition, rect.sizeDelta, rect.depth);
        base.TakePlaceOf(other);
    }

    protected internal override void OnChildrenChanged() => Changed?.Invoke(this);

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        sizeDelta = max - min;
        anchoredPosition = min + sizeDelta * pivot;
        Touch();
        Changed?.Invoke(this);
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Touch();
        Changed?.Invoke(this);
    }
}
