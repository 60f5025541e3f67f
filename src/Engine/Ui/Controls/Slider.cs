namespace Sixfold.Engine;

/// <summary>A number between two limits, set by dragging or by code. Without a handle it serves as a bar.</summary>
public sealed class Slider : Selectable, IDrag, IPotentialDrag
{
    [Authored] private float min;
    [Authored] private float max = 1;
    [Authored] private float value;
    [Authored] private bool wholeNumbers;
    [Authored] private RectTransform? fill;
    [Authored] private RectTransform? handle;

    /// <summary>Grows upwards instead of to the right.</summary>
    public bool isUpright;

    /// <summary>Raised with the new value, also when code changed it.</summary>
    public GameEvent<float> OnChange { get; } = new();

    public GameEvent OnPress { get; } = new();

    public GameEvent OnRelease { get; } = new();

    public float Min
    {
        get => min;
        set
        {
            if (!float.IsFinite(value))
                return;
            min = value;
            Value = this.value;
        }
    }

    public float Max
    {
        get => max;
        set
        {
            if (!float.IsFinite(value))
                return;
            max = value;
            Value = this.value;
        }
    }

    /// <summary>Held between the limits.</summary>
    public float Value { get => value; set => Set(value, raises: true); }

    /// <summary>The value from 0 to 1.</summary>
    public float NormalizedValue
    {
        get => max > min ? Math.Clamp((value - min) / (max - min), 0, 1) : 0;
        set => Value = min + (max - min) * value;
    }

    public bool WholeNumbers { get => wholeNumbers; set => wholeNumbers = value; }

    /// <summary>The part that grows with the value; its rectangle is set by anchors.</summary>
    public RectTransform? Fill { get => fill; set => fill = value; }

    public RectTransform? Handle { get => handle; set => handle = value; }

    public void SetWithoutEvent(float value) => Set(value, raises: false);

    void IPotentialDrag.OnPotentialDrag(PointerEvent pointer) => pointer.NeedsThreshold = false;

    void IDrag.OnDrag(PointerEvent pointer)
    {
        if (IsInteractable && pointer.Button == MouseButton.Left)
            Follow(pointer);
    }

    internal override bool OnKey(Key key)
    {
        var way = key switch { Key.Left or Key.Down => -1, Key.Right or Key.Up => 1, _ => 0 };
        if (way == 0 || !IsInteractable)
            return false;
        Value += way * (wholeNumbers ? 1 : (max - min) / 20);
        // A key lets go with every stroke.
        OnRelease.Invoke();
        return true;
    }

    private protected override void OnPressed(PointerEvent pointer)
    {
        Follow(pointer);
        OnPress.Invoke();
    }

    private protected override void OnReleased(PointerEvent pointer) => OnRelease.Invoke();

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Set(value, raises: false);
        Show();
    }

    private void Follow(PointerEvent pointer)
    {
        // The way of the handle is the rectangle it is anchored in.
        var track = handle?.Parent as RectTransform ?? fill?.Parent as RectTransform ?? (RectTransform)Transform;
        if (track.ScreenToLocal(pointer.Position) is not { } at)
            return;
        var axis = isUpright ? 1 : 0;
        var length = track.Size[axis];
        if (length > 0)
            NormalizedValue = Math.Clamp((at[axis] - track.Min[axis]) / length, 0, 1);
    }

    private void Set(float wanted, bool raises)
    {
        if (float.IsNaN(wanted))
            return;
        wanted = Math.Clamp(wanted, min, Math.Max(min, max));
        if (wholeNumbers)
            wanted = MathF.Round(wanted);
        if (wanted == value)
        {
            Show();
            return;
        }
        value = wanted;
        Show();
        if (raises)
            OnChange.Invoke(value);
    }

    private void Show()
    {
        var part = NormalizedValue;
        if (fill is not null)
            fill.AnchorMax = isUpright ? fill.AnchorMax with { Y = part } : fill.AnchorMax with { X = part };
        if (handle is null)
            return;
        handle.AnchorMin = isUpright ? handle.AnchorMin with { Y = part } : handle.AnchorMin with { X = part };
        handle.AnchorMax = isUpright ? handle.AnchorMax with { Y = part } : handle.AnchorMax with { X = part };
    }
}
