using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Only for whoever builds on the game, which itself uses <c>Camera.WorldToScreen</c>.</summary>
public static class CanvasExtensions
{
    /// <summary>Where a point of the 3D world appears on the canvas, seen from its centre.</summary>
    /// <param name="canvas">Over the screen.</param>
    /// <param name="world_position">The point.</param>
    /// <param name="camera">Null asks the game's interface camera.</param>
    public static Vector2 WorldToCanvas(this Canvas canvas, Vector3 world_position, Camera? camera = null)
    {
        camera ??= World.Current.Find<GameContainer>()?.uiCamera
            ?? throw new InvalidOperationException("There is no camera to look through.");
        var point = camera.WorldToViewport(world_position);
        return (new Vector2(point.X, point.Y) - new Vector2(0.5f)) * canvas.Size;
    }
}
