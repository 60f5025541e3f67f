using Sixfold.Engine;

namespace Sixfold.Game.Boot;

/// <summary>Where a newer version of the game is to be had.</summary>
internal static class StorePage
{
    // A desktop has no store of its own, so the player is told where to look.
    public static void Open() => Log.Info("A newer version of the game is out. Get it where you got this one.");
}
