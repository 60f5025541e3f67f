using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Tells whether keyboard and mouse belong to the fight, or to something that lies over it.</summary>
internal sealed class FightFocus(World world, IDialogsService views)
{
    // Kept, as they are asked every frame.
    private static readonly Predicate<IDialogController> IsMatchInfo = static view => view.ViewName is ViewName.GameInfoScreen or ViewName.ZombieGameInfoScreen;

    private static readonly Predicate<IDialogController> IsMenu = static view =>
        view is BaseViewController { ViewType: ViewType.Screen or ViewType.Widget or ViewType.Dialog }
            and { ViewName: not (ViewName.GameScreen or ViewName.ZombieGameScreen or ViewName.BattleTutorialDialog) };

    private static readonly Predicate<IDialogController> IsOtherMenu = static view => IsMenu(view) && !IsMatchInfo(view);

    private static readonly PerWorld<bool> covered = new();

    /// <summary>A part of the match's own screen takes the keys, as the shop between two lives.</summary>
    public static ref bool IsCovered => ref covered.Value;

    /// <summary>The standings lie over the fight as long as their key is held; nobody clicks them.</summary>
    public bool IsShowingStandings { get; set; }

    /// <summary>Standings or menu are open, with nothing over them.</summary>
    public bool IsMatchInfoOnTop => !FrontLayer.IsTaken && views.IsAnyOpen(IsMatchInfo) && !views.IsAnyOpen(IsOtherMenu);

    /// <summary>Commands may be given: the match runs, no menu is open and nobody writes.</summary>
    public bool IsOnMatch =>
        world.HasFocus
        && !IsCovered
        && !FrontLayer.IsTaken
        && GameModeManager.CurrentGameMode is null or { CurrentGameState: GameState.Play }
        && !world.Module<PointerModule>().IsTyping
        && !views.IsAnyOpen(IsShowingStandings ? IsOtherMenu : IsMenu);
}
