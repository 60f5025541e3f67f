using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>Covers the screen on the way back to the lobby, until the lobby is there.</summary>
public sealed class LoadingScreen : BaseViewController
{
    private bool isDone;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var view in (ViewName[])[ViewName.GameInfoScreen, ViewName.RewardScreen, ViewName.ZombieRewardScreen])
            Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(view, false));
    }

    /// <summary>Closes as soon as the lobby's scene is there, even if that shows nothing: it must not stay covered.</summary>
    protected override void OnFrame()
    {
        if (isDone || !SceneIds.IsInLobby)
            return;
        isDone = true;
        CloseItself();
    }
}
