using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>Shows more above and below in narrow windows, and where a panel leaves less room, so that nothing is cut off at the sides.</summary>
public sealed class CameraWidth : Component
{
    /// <summary>Upright opening angle in degrees, in a window as wide as <see cref="aspect"/> or wider.</summary>
    public float fieldOfView = 30;

    public float aspect = 16 / 9f;

    protected override void OnEnable() => Fit();

    protected override void OnFrame() => Fit();

    private void Fit()
    {
        if (Get<Camera>() is not { } camera)
            return;
        var height = MathF.Tan(float.DegreesToRadians(fieldOfView) / 2) * MathF.Max(1, aspect / camera.Aspect) / (1 - MathF.Abs(camera.lensShift.X));
        camera.fieldOfView = float.RadiansToDegrees(MathF.Atan(height)) * 2;
    }
}
