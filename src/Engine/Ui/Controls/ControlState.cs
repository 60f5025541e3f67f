namespace Sixfold.Engine;

public enum ControlState
{
    Rest,
    Hovered,
    Pressed,
    Disabled,
}
