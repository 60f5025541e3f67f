using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A control that is either down or up. Only for whoever builds on the game, which itself uses <c>PointerEvents</c>.</summary>
public sealed class VirtualButton : VirtualControl, IPointerDown, IPointerUp
{
    public string m_ButtonName = "";

    private bool isPressed;
    private long changeFrame = -2;

    public override bool GetButton(ButtonAction action) => action switch
    {
        ButtonAction.Held => isPressed,
        // A component may ask earlier in the frame than the pointer is read, so a change also counts in the next frame.
        _ when Time.FrameCount - changeFrame >= 2 => false,
        ButtonAction.Pressed => isPressed,
        _ => !isPressed,
    };

    public void OnPointerDown(PointerEvent pointer) => Change(true);

    public void OnPointerUp(PointerEvent pointer) => Change(false);

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_ButtonName.Length == 0)
            Log.Error($"Error: The virtual button {Owner.Name} cannot have an empty input name.");
        else
            Manager?.RegisterVirtualControl(m_ButtonName, this);
    }

    protected override void OnDisable() => Change(false);

    protected override void OnDestroy()
    {
        if (m_ButtonName.Length > 0)
            Manager?.UnregisterVirtualControl(m_ButtonName);
        base.OnDestroy();
    }

    private void Change(bool pressed)
    {
        if (isPressed != pressed)
            (isPressed, changeFrame) = (pressed, Time.FrameCount);
    }
}
