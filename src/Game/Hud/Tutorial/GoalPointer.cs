using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>Points from the middle of the screen to where the lesson leads, while that lies outside the view.</summary>
public sealed class GoalPointer : Component
{
    public SceneObject? arrow;

    /// <summary>From the middle, in reference pixels.</summary>
    public float distance = 300;

    private TutorialManager? manager;

    protected override void OnFirstFrame() => manager = World.Find<TutorialManager>();

    protected override void OnLateFrame()
    {
        if (arrow is null)
            return;
        var isShown = manager.Exists() && manager.Goal is { } goal && Camera.Main is { } camera && Place(goal.Position + Vector3.UnitY, camera);
        if (arrow.IsActive != isShown)
            arrow.SetActive(isShown);
    }

    /// <returns>False when the goal is in view.</returns>
    private bool Place(Vector3 goal, Camera camera)
    {
        var seen = camera.WorldToViewport(goal);
        if (seen is { Z: > 0, X: > 0.08f and < 0.92f, Y: > 0.05f and < 0.95f })
            return false;
        var to = goal - camera.Transform.Position;
        var angle = MathF.Atan2(Vector3.Dot(to, camera.Transform.Right), Vector3.Dot(to, camera.Transform.Forward));
        var rect = (RectTransform)arrow!.Transform;
        rect.AnchoredPosition = new Vector2(MathF.Sin(angle), MathF.Cos(angle)) * distance;
        // The picture itself points to the left.
        rect.LocalAngles = new Vector3(0, 0, -90 - float.RadiansToDegrees(angle));
        return true;
    }
}
