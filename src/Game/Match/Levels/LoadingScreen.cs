using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>Covers the way back to the lobby, until that is there.</summary>
public sealed class LoadingScreen : BaseViewController
{
    private bool isDone;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var view in (ViewName[])[ViewName.GameInfoScreen, ViewName.RewardScreen, ViewName.ZombieRewardScreen])
            Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(view, false));
    }

    /// <summary>A lobby that shows nothing must not stay hidden behind it.</summary>
    protected override void OnFrame()
    {
        if (isDone || !SceneIds.IsInLobby)
            return;
        isDone = true;
        CloseItself();
    }
}
