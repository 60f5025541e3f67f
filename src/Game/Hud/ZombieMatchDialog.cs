using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>
/// The search for a match against zombies. It looks and works like any other, so <see cref="SearchMatchDialog"/> does the work.
/// </summary>
public sealed class ZombieMatchDialog : BaseViewController
{
    private static readonly PerWorld<int> level = new(static () => (int)SceneIds.ZombieGameLevels.Zombie);

    /// <summary>The map to play. Set it before opening the dialog.</summary>
    public static ref int levelForLoad => ref level.Value;

    public override void InitWithData(object? data)
    {
        Dispatch(NotificationType.CloseAllWidgets);
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.MissionsDialog, instant: true));
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.MissionSelectScreen, instant: true));
        new SearchMatchData(GameModes.Zombie, levelForLoad).Show();
        CloseItself(instant: true);
    }
}
