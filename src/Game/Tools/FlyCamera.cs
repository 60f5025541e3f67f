using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Tools;

/// <summary>Flies a camera freely through a level: W A S D and the mouse, while the pointer is hidden. The key left of 1 frees it and takes it again.</summary>
public sealed class FlyCamera : Component
{
    private const float MostPitch = 89.9999f;

    /// <summary>Degrees for each reference pixel of the mouse's way.</summary>
    private const float DegreesPerPixel = 0.1f;

    /// <summary>Metres a second.</summary>
    public float Speed = 1;

    public float MouseSensitivity = 1;
    public bool InvertMouse;

    protected override void OnEnable() => Input.IsPointerCaptured = true;

    protected override void OnFrame()
    {
        var isSteering = Input.IsPointerCaptured;
        if (isSteering)
        {
            Move();
            Look();
        }
        if (Input.IsPressed(Key.Backquote))
            Input.IsPointerCaptured = !isSteering;
    }

    protected override void OnDisable() => Input.IsPointerCaptured = false;

    private static float Axis(Key ahead, Key back) => (Input.IsHeld(ahead) ? 1 : 0) - (Input.IsHeld(back) ? 1 : 0);

    private void Move()
    {
        var way = new Vector3(Axis(Key.D, Key.A), 0, Axis(Key.S, Key.W)) * (Speed * Time.Delta);
        Transform.LocalPosition += Vector3.TransformNormal(way, Transform.WorldMatrix);
    }

    private void Look()
    {
        var way = World.Module<InputModule>().PointerDelta * (DegreesPerPixel * MouseSensitivity);
        var angles = Transform.LocalAngles;
        var pitch = angles.X + (InvertMouse ? -way.Y : way.Y);
        Transform.LocalAngles = new Vector3(Math.Clamp(pitch, -MostPitch, MostPitch), angles.Y - way.X, 0);
    }
}
