using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>Directs the lobby's scene.</summary>
public sealed class MainMenu : DIBehaviour
{
    /// <summary>The last match reached its result.</summary>
    public static bool matchWasFinished;

    /// <summary>After the last match the player watched an advertisement for more reward.</summary>
    public static bool doubleRewardWatched;
}
