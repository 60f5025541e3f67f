namespace Sixfold.Engine;

public enum MouseButton
{
    Left,
    Right,
    Middle,
}
