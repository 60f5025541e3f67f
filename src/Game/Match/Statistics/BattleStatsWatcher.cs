using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Follows what the local player does in a match, for his title at the end.</summary>
public sealed class BattleStatsWatcher : DIBehaviour
{
    /// <summary>Tells what the local player did. Outside a match nobody listens.</summary>
    /// <param name="action">See there for what goes with it.</param>
    /// <param name="data">Null where the action needs none.</param>
    public static void RecieveAction(BattleTitleAction action, object? data = null) { }
}
