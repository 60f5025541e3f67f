using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

internal static class ScreenArea
{
    /// <summary>Points in reference pixels, edges included.</summary>
    public static bool Contains(Vector3 point)
    {
        var size = World.Current.Module<CameraModule>().ScreenSize;
        return point.X >= 0 && point.Y >= 0 && point.X <= size.X && point.Y <= size.Y;
    }
}
