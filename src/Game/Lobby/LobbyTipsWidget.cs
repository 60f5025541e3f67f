using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>Tips that pass by in the lobby.</summary>
public sealed class LobbyTipsWidget : DIBehaviour
{
    public static bool showTips;
}
