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

    private PlayerProfile? sidePanel;

    private bool IsFree => !(sidePanel.Exists() && sidePanel.IsInSight) && !FrontLayer.IsTaken
        && !views.IsAnyOpen(static view => view is BaseViewController { ViewType: ViewType.Dialog or ViewType.Loader });

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerProfileStartOpenClose, (_, sent) => sidePanel = (sent as PlayerProfileStartOpenCloseParams)?.PlayerProfile);
    }

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Escape) && IsFree && World.Find<UILocker>() is null && PopupController.FindShown(World) is null)
            GoBack();
    }

    private void GoBack()
    {
        var section = Get<MainMenuWidget>()?.OpenView;
        // What lies over a section, as the party's screen, has its own way out.
        if (section is null || views.IsAnyOpen(view => view is BaseViewController { ViewType: ViewType.Screen } && view.ViewName != section))
            return;
        Input.TakePress(Key.Escape);
        if (section == ViewName.LobbyScreen && World.Find<LobbyMatchSearchPanel>() is { IsChatOpen: true } search)
            search.OnChatClick();
        else if (section == ViewName.LobbyScreen)
            LeavePanel.Show();
        else
            Dispatch(NotificationType.ClickMainMenuTab);
    }
}
