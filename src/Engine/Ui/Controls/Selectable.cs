namespace Sixfold.Engine;

/// <summary>What all controls have in common: they can be hovered, pressed, focused and switched off, and show it.</summary>
public abstract class Selectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IFocus
{
    private const float PressedSize = 0.96f;
    private const double ReturnSeconds = 0.12;

    [Authored] private bool interactable = true;
    [Authored] private Graphic? target;

    /// <summary>Shown while the keyboard moves it; a text field shows it whenever it is written in.</summary>
    public SceneObject? focusMark;

    /// <summary>Gives way a little when pressed.</summary>
    public bool shrinks = true;

    /// <summary>Lights up when hovered and darkens when pressed.</summary>
    public bool lights = true;

    /// <summary>A double click is one to it: after the first half it means something else.</summary>
    public bool takesDoubleAsOne;

    /// <summary>Keeps this look whatever happens: for style guides.</summary>
    public ControlState? pose;

    private bool areGroupsOpen = true;
    private bool isHovered;
    private bool isPressed;
    private double releasedAt = double.NegativeInfinity;

    /// <summary>Raised when it looks different: for animations of its own.</summary>
    public event Action<ControlState>? StateChanged;

    /// <summary>The control's own switch; groups above may switch it off too.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            interactable = value;
            Refresh();
        }
    }

    /// <summary>True when it answers to people.</summary>
    public bool IsInteractable => interactable && Enabled && CanvasGroup.AllowInput(Owner);

    public ControlState Look { get; private set; }

    public bool IsFocused { get; private set; }

    /// <summary>What lights up; the object's own graphic when none is named.</summary>
    public Graphic? Target
    {
        get => target ?? Owner.Get<Graphic>();
        set => target = value;
    }

    /// <summary>
    /// The size it is drawn in. Only the picture changes its size: the transform stays as it is, for code that copies or moves the control
    /// at that moment.
    /// </summary>
    internal float ShownSize
    {
        get
        {
            if (!shrinks)
                return 1;
            if (Look == ControlState.Pressed)
                return PressedSize;
            var back = (float)((World.Clock.RealNow - releasedAt) / ReturnSeconds);
            return back >= 1 ? 1 : PressedSize + (1 - PressedSize) * Ease.OutCubic.At(back);
        }
    }

    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => Set(ref isHovered, true);

    void IPointerExit.OnPointerExit(PointerEvent pointer) => Set(ref isHovered, false);

    void IPointerDown.OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button != MouseButton.Left)
            return;
        Set(ref isPressed, true);
        if (IsInteractable)
            OnPressed(pointer);
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer)
    {
        if (!isPressed)
            return;
        Set(ref isPressed, false);
        OnReleased(pointer);
    }

    void IFocus.OnFocus()
    {
        IsFocused = true;
        focusMark?.SetActive(AlwaysShowsFocus || World.Module<PointerModule>().IsFocusByKeys);
        OnFocusChanged();
    }

    void IFocus.OnUnfocus()
    {
        IsFocused = false;
        focusMark?.SetActive(false);
        OnFocusChanged();
    }

    private protected virtual bool AlwaysShowsFocus => false;

    /// <summary>A key while it was focused by keys; true when it did something.</summary>
    internal virtual bool OnKey(Key key) => false;

    private protected virtual void OnPressed(PointerEvent pointer) { }

    private protected virtual void OnReleased(PointerEvent pointer) { }

    private protected virtual void OnFocusChanged() { }

    protected internal override void OnEnable()
    {
        areGroupsOpen = CanvasGroup.AllowInput(Owner);
        if (pose is null && !IsFocused)
            focusMark?.SetActive(false);
        Refresh();
    }

    protected internal override void OnDisable()
    {
        isHovered = isPressed = false;
        Refresh();
    }

    /// <summary>What the groups above say, told once a frame.</summary>
    internal void TellGroups(bool areOpen)
    {
        if (areOpen == areGroupsOpen)
            return;
        areGroupsOpen = areOpen;
        Refresh();
    }

    private void Set(ref bool flag, bool value)
    {
        flag = value;
        Refresh();
    }

    private void Refresh()
    {
        var state = pose is { } kept ? kept
            : !interactable ? ControlState.Disabled
            // A closed group is often a screen on its way in or out: its controls are dead, but don't pale for a moment.
            : !areGroupsOpen ? ControlState.Rest
            : isPressed ? ControlState.Pressed
            : isHovered ? ControlState.Hovered
            : ControlState.Rest;
        if (state == Look)
            return;
        var before = Look;
        Look = state;
        if (lights && Target is { } graphic)
            graphic.Light = state switch { ControlState.Hovered => 0.1f, ControlState.Pressed => -0.12f, _ => 0 };
        if (state != ControlState.Pressed && before == ControlState.Pressed)
            releasedAt = World.Clock.RealNow;
        StateChanged?.Invoke(state);
    }
}
