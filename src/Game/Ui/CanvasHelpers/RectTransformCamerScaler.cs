using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Keeps a rectangle in the world as large as all that a camera sees at a distance. Only for whoever builds on the game.</summary>
public sealed class RectTransformCamerScaler : Component
{
    public Camera? targetCamera;

    /// <summary>Metres ahead of the camera.</summary>
    public float distance = 10;

    public void SetTargetCamera(Camera? camera) => targetCamera = camera;

    public void UpdateTransform()
    {
        if (!targetCamera.Exists() || Transform is not RectTransform rect)
            return;
        var eye = targetCamera.Transform;
        var low = eye.ToLocal(targetCamera.ViewportToWorld(new Vector3(0, 0, distance)));
        var high = eye.ToLocal(targetCamera.ViewportToWorld(new Vector3(1, 1, distance)));
        rect.Position = eye.Position + eye.Forward * distance;
        rect.LookAt(eye.Position, eye.Up);
        rect.SetSize(Vector2.Abs(new Vector2(high.X - low.X, high.Y - low.Y)));
    }

    protected override void OnFrame() => UpdateTransform();
}
