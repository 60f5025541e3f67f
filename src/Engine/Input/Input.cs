using System.Numerics;

namespace Sixfold.Engine;

/// <summary>The current world's input, for code that only wants to read it.</summary>
public static class Input
{
    private static InputModule Module => World.Current.Module<InputModule>();

    /// <inheritdoc cref="InputModule.Fingers"/>
    public static IReadOnlyList<Finger> Fingers => Module.Fingers;

    /// <inheritdoc cref="InputModule.PointerPosition"/>
    public static Vector2 PointerPosition => Module.PointerPosition;

    /// <inheritdoc cref="InputModule.PointerDelta"/>
    public static Vector2 PointerDelta => Module.PointerDelta;

    /// <inheritdoc cref="InputModule.Wheel"/>
    public static Vector2 Wheel => Module.Wheel;

    /// <inheritdoc cref="InputModule.IsPointerCaptured"/>
    public static bool IsPointerCaptured
    {
        get => Module.IsPointerCaptured;
        set => Module.IsPointerCaptured = value;
    }

    /// <inheritdoc cref="InputModule.IsHeld(Key)"/>
    public static bool IsHeld(Key key) => Module.IsHeld(key);

    /// <inheritdoc cref="InputModule.IsPressed(Key)"/>
    public static bool IsPressed(Key key) => Module.IsPressed(key);

    /// <inheritdoc cref="InputModule.TakePress"/>
    public static bool TakePress(Key key) => Module.TakePress(key);

    /// <inheritdoc cref="InputModule.IsHeld(MouseButton)"/>
    public static bool IsHeld(MouseButton button) => Module.IsHeld(button);

    /// <inheritdoc cref="InputModule.IsPressed(MouseButton)"/>
    public static bool IsPressed(MouseButton button) => Module.IsPressed(button);
}
