using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>Where things of the level are seen on the screen.</summary>
internal static class ScreenPlace
{
    /// <summary>In reference pixels, as canvases measure. False behind the camera.</summary>
    public static bool TryFind(Camera camera, Vector3 point, out Vector3 place)
    {
        if (Vector3.Dot(camera.Transform.Forward, point - camera.Transform.Position) <= 0)
        {
            place = default;
            return false;
        }
        place = camera.WorldToScreen(point) with { Z = 0 };
        return true;
    }
}
