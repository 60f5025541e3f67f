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

    /// <summary>Raised with the new state, whoever changed it.</summary>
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
        Show();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        group?.Remove(this);
    }

    private void Set(bool value, bool raises)
    {
        if (isOn == value || (!value && group is { } holder && !holder.AllowsOff(this)))
            return;
        isOn = value;
        Show();
        if (isOn)
            group?.OnSwitchedOn(this, raises);
        if (raises)
            OnChange.Invoke(isOn);
    }

    private void Show()
    {
        onMark?.SetActive(isOn);
        offMark?.SetActive(!isOn);
    }
}
