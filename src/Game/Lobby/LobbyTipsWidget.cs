using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>Tips that pass by in the lobby.</summary>
public sealed class LobbyTipsWidget : DIBehaviour
{
    private static readonly PerWorld<bool> areTipsShown = new();

    public static ref bool showTips => ref areTipsShown.Value;
}
