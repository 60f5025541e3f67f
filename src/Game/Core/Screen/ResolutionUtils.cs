using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Only for whoever builds on the game, which itself uses <c>CameraModule</c>.</summary>
public static class ResolutionUtils
{
    private static readonly PerWorld<float> scale = new(static () => 1);

    /// <summary>Factor on the screen points given here.</summary>
    public static ref float ResolutionScale => ref scale.Value;

    /// <summary>The third number is the distance from the camera.</summary>
    public static Vector3 WorldToScreenPoint(Camera camera, Vector3 worldPosition) => camera.WorldToScreen(worldPosition) * ResolutionScale;

    public static Vector2 WorldToScreenPoint(Vector3 worldPosition, Camera camera)
    {
        var point = camera.WorldToScreen(worldPosition);
        return new Vector2(point.X, point.Y) * ResolutionScale;
    }
}
