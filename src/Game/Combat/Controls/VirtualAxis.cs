using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A control that gives two axes while it is pressed.</summary>
public abstract class VirtualAxis : VirtualControl, IPointerDown, IPointerUp
{
    public string m_HorizontalInputName = PlayerInput.Horizontal;

    public string m_VerticalInputName = PlayerInput.Vertical;

    protected bool IsPressed { get; private set; }

    protected Vector2 DeltaPosition { get; set; }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (!IsPressed)
            (IsPressed, DeltaPosition) = (true, Vector2.Zero);
    }

    public virtual void OnPointerUp(PointerEvent pointer) => LetGo();

    protected override void OnCreate()
    {
        base.OnCreate();
        Manager?.RegisterVirtualControl(m_HorizontalInputName, this);
        Manager?.RegisterVirtualControl(m_VerticalInputName, this);
    }

    /// <summary>A finger on a control that goes away never comes up from it.</summary>
    protected override void OnDisable() => LetGo();

    protected void LetGo() => (IsPressed, DeltaPosition) = (false, Vector2.Zero);
}
