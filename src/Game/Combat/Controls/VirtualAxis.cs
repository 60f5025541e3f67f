using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A control that gives two axes while it is pressed.</summary>
public abstract class VirtualAxis : VirtualControl, IPointerDown, IPointerUp
{
    public string m_HorizontalInputName = PlayerInput.Horizontal;

    public string m_VerticalInputName = PlayerInput.Vertical;

    protected bool IsPressed { get; private set; }

    public virtual void OnPointerDown(PointerEvent pointer) => IsPressed = true;

    public virtual void OnPointerUp(PointerEvent pointer) => LetGo();

    protected override void OnCreate()
    {
        base.OnCreate();
        Manager?.RegisterVirtualControl(m_HorizontalInputName, this);
        Manager?.RegisterVirtualControl(m_VerticalInputName, this);
    }

    /// <summary>A finger on a control that goes away never comes up from it.</summary>
    protected override void OnDisable() => LetGo();

    protected void LetGo() => IsPressed = false;
}
