using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What is heard once a fight is decided.</summary>
internal static class ResultMusic
{
    /// <summary>The tune of victory or defeat, and after it the lobby's music, which plays on through the pages and into the lobby.</summary>
    public static void Begin(bool isWin)
    {
        App.Instance.Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(isWin ? UIMusicType.WinMusic : UIMusicType.LoseMusic));
        App.Instance.Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(UIMusicType.LobbyDefaultMusic, transitionTime: 1));
    }
}
