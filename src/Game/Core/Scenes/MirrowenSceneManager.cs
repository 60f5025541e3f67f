using Sixfold.Engine;

namespace Sixfold.Game.Core;

public static class MirrowenSceneManager
{
    /// <summary>Its place in the game's list of scenes.</summary>
    public static int GetActiveSceneIndex() => World.Current.ActiveScene.Index;
}
