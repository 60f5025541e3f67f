using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>Points from the middle of the screen to where the lesson leads, while that lies outside the view or behind the lesson.</summary>
public sealed class GoalPointer : Component
{
    public SceneObject? arrow;

    /// <summary>Hides what lies behind it.</summary>
    public RectTransform? cover;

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
        // Its foot shows longest below what covers it.
        var foot = camera.WorldToScreen(goal - Vector3.UnitY);
        var isCovered = cover?.ContainsScreenPoint(new Vector2(foot.X, foot.Y)) is true;
        if (seen is { Z: > 0, X: > 0.08f and < 0.92f, Y: > 0.05f and < 0.95f } && !isCovered)
            return false;
        var (ahead, to) = (camera.Transform.Forward, Vector3.Normalize(goal - camera.Transform.Position));
        // It shows where to turn the view, so what lies behind is to the side and never below.
        var right = MathF.IEEERemainder(Heading(to) - Heading(ahead), MathF.Tau);
        var up = MathF.Asin(to.Y) - MathF.Asin(Math.Clamp(ahead.Y, -1, 1));
        var turn = Vector2.Normalize(new Vector2(right, up));
        var rect = (RectTransform)arrow!.Transform;
        rect.AnchoredPosition = turn * distance;
        // The picture itself points to the left.
        rect.LocalAngles = new Vector3(0, 0, 180 + float.RadiansToDegrees(MathF.Atan2(turn.Y, turn.X)));
        return true;
    }

    /// <summary>Radians to the right of straight ahead.</summary>
    private static float Heading(Vector3 way) => MathF.Atan2(way.X, -way.Z);
}
