namespace Sixfold.Engine;

/// <summary>On or off. In a group at most one is on.</summary>
public sealed class Toggle : Selectable, IPointerClick
{
    [Authored] private bool isOn;
    [Authored] private ToggleGroup? group;

    /// <summary>Shown while it is on.</summary>
    public SceneObject? onMark;

    /// <summary>Shown while it is off.</summary>
    public SceneObject? offMark;

    /// <summary>What a tab opens: shown while it is on.</summary>
    public SceneObject? page;

    /// <summary>Slides from the left end of its parent, when off, to the right one.</summary>
    public RectTransform? knob;

    /// <summary>Takes <see cref="onColor"/> or <see cref="offColor"/> with the state.</summary>
    public Graphic? tinted;

    public Color onColor = Color.White;

    public Color offColor = Color.White;

    /// <summary>Raised with the new state, also when code changed it.</summary>
    public GameEvent<bool> OnChange { get; } = new();

    public bool IsOn { get => isOn; set => Set(value, raises: true); }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            if (group == value)
                return;
            group?.Remove(this);
            group = value;
            if (IsActiveAndEnabled)
                group?.Add(this);
        }
    }

    public void SetWithoutEvent(bool value) => Set(value, raises: false);

    void IPointerClick.OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == MouseButton.Left && IsInteractable)
            IsOn = !isOn;
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        group?.Add(this);
        Show(isSliding: false);
    }

    protected internal override void OnDestroy() => group?.Remove(this);

    private void Set(bool value, bool raises)
    {
        if (isOn == value || (!value && group is { } holder && !holder.AllowsOff(this)))
            return;
        isOn = value;
        Show(isSliding: true);
        if (isOn)
            group?.OnSwitchedOn(this, raises);
        if (raises)
            OnChange.Invoke(isOn);
    }

    private void Show(bool isSliding)
    {
        onMark?.SetActive(isOn);
        offMark?.SetActive(!isOn);
        page?.SetActive(isOn);
        if (tinted is not null)
            tinted.Color = isOn ? onColor : offColor;
        if (knob is null)
            return;
        Tween.Stop(knob);
        Tween.Value(knob, knob.AnchorMin.X, isOn ? 1 : 0, isSliding ? 0.12f : 0, SlideTo, Ease.OutCubic).InRealTime();
    }

    private void SlideTo(float part)
    {
        knob!.AnchorMin = knob.AnchorMin with { X = part };
        knob.AnchorMax = knob.AnchorMax with { X = part };
        knob.Pivot = knob.Pivot with { X = part };
    }
}
