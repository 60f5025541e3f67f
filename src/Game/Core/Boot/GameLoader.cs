namespace Sixfold.Game.Core;

/// <summary>Carries the game from the running services to the lobby.</summary>
public sealed class GameLoader : DIBehaviour
{
    public void Load() { }
}
