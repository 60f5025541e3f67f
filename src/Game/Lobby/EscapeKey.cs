using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>
/// Escape leads back: from a section of the menu to the lobby, and from there, after a question, out of the game. Whatever else is open has
/// the key first.
/// </summary>
public sealed class EscapeKey : DIBehaviour
{
    [Inject] private readonly IDialogsService views = null!;

    /// <summary>As the last frame left it: what the key closes in this one may be gone already.</summary>
    private bool wasFree;

    private PlayerProfile? sidePanel;

    private bool IsFree => !(sidePanel.Exists() && sidePanel.IsInSight) && !FrontLayer.IsTaken && !World.Module<PointerModule>().IsTyping
        && !views.IsAnyOpen(static view => view is BaseViewController { ViewType: ViewType.Dialog or ViewType.Loader });

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerProfileStartOpenClose, (_, sent) => sidePanel = (sent as PlayerProfileStartOpenCloseParams)?.PlayerProfile);
    }

    protected override void OnFrame()
    {
        if (wasFree && Input.IsPressed(Key.Escape) && World.Find<UILocker>() is null && PopupController.FindShown(World) is null)
            GoBack();
    }

    protected override void OnLateFrame() => wasFree = IsFree;

    protected override void OnDisable() => wasFree = false;

    private void GoBack()
    {
        var section = Get<MainMenuWidget>()?.OpenView;
        // What lies over a section, as the party's screen, has its own way out.
        if (section is null || views.IsAnyOpen(view => view is BaseViewController { ViewType: ViewType.Screen } && view.ViewName != section))
            return;
        if (section == ViewName.LobbyScreen)
            // The panel must not hear the key that brings it.
            CallLater(LeavePanel.Show, 0);
        else
            Dispatch(NotificationType.ClickMainMenuTab);
    }
}
