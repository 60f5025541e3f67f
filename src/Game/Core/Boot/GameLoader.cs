namespace Sixfold.Game.Core;

/// <summary>Carries the game from the running services to the lobby.</summary>
public sealed class GameLoader : DIBehaviour
{
    /// <summary>The game starts over within the same run.</summary>
    public static bool GameReloaded;

    public void Load() { }
}
