/*
 * Holds the match paused for as long as the menu exists: Pause(true) runs when it is initialized
 * and Pause(false) when it is destroyed. Both buttons therefore only need to close it, and
 * quitting first closes the game screen and leaves the room.
 */
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The menu of a match against zombies, who wait while it is open.</summary>
public sealed class ZombieGameInfoScreen : BaseViewController
{
    [Inject] private readonly INetService netService = null!;

    public void OnResumeButtonClick() => CloseItself(instant: true);

    public void OnQuitButtonClick()
    {
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.ZombieGameScreen, instant: true));
        netService.LeaveRoom();
        CloseItself(instant: true);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Pause(true);
    }

    protected override void OnDestroy()
    {
        // When the application itself is shutting down there may be no instance left to resume.
        if (App.HasInstance)
            Pause(false);
        base.OnDestroy();
    }

    private void Pause(bool isPaused)
    {
        World.Module<BehaviorManager>().IsEnabled = !isPaused;
        Dispatch(NotificationType.OnGamePauseStatus, new NotificationParams(isPaused));
        // The state changes only from the expected one, so closing the menu doesn't put a match
        // back into Play if it has moved on from Paused.
        var (from, to) = isPaused ? (GameState.Play, GameState.Paused) : (GameState.Paused, GameState.Play);
        if (GameModeManager.CurrentGameMode is { } mode && mode.CurrentGameState == from)
            mode.CurrentGameState = to;
    }
}
