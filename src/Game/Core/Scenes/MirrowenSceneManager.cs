using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Only for whoever builds on the game, which itself uses <c>World.ActiveScene</c>.</summary>
public static class MirrowenSceneManager
{
    /// <summary>Its place in the game's list of scenes.</summary>
    public static int GetActiveSceneIndex() => World.Current.ActiveScene.Index;
}
