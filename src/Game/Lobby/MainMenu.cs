using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>Directs the lobby's scene.</summary>
public sealed class MainMenu : DIBehaviour
{
    private static readonly PerWorld<bool> finished = new();
    private static readonly PerWorld<bool> watched = new();

    /// <summary>The last match reached its result.</summary>
    public static ref bool matchWasFinished => ref finished.Value;

    /// <summary>After the last match the player watched an advertisement for more reward.</summary>
    public static ref bool doubleRewardWatched => ref watched.Value;
}
