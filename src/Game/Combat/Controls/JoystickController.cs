namespace Sixfold.Game.Combat;

/// <summary>A stick that floats to the finger: it says where to walk, and pushed all the way ahead it sprints.</summary>
public sealed class JoystickController : VirtualAxis
{
    /// <summary>-1 to 1, more is ahead.</summary>
    public float VerticalInput { get; private set; }

    /// <summary>-1 to 1, more is to the right.</summary>
    public float HorizontalInput { get; private set; }

    public override float GetAxis(string name) => name == m_HorizontalInputName ? HorizontalInput : VerticalInput;
}
