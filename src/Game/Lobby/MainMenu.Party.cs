using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

// What happens with the player's party while the player is in the lobby.
public sealed partial class MainMenu
{
    /// <summary>The lobby's first screen is shown, and no loading screen covers it.</summary>
    public bool IsSeen => WasScreenShown && !dialogService.IsAnyOpen(static view => view.ViewName == ViewName.LoadingScreen);

    /// <inheritdoc/>
    /// <remarks>At the program's start, its sign covers the lobby at first.</remarks>
    public bool CanReadNotices => IsSeen && !netService.IsUndisturbed && !SceneIds.IsSignShown;

    private bool IsPartyOpen => dialogService.IsAnyOpen(static view => view.ViewName == ViewName.TeamLobbyScreen);

    /// <summary>The player sees the party's page, and with it who joins and leaves. False while the search's dialog covers it.</summary>
    private bool IsPartyRead => IsPartyOpen && !dialogService.IsAnyOpen(static view => view.ViewName == ViewName.SearchMatchDialog);

    protected override void OnFrame()
    {
        if (parties is null || !IsSeen)
            return;
        if (parties.NextMatch is { } match)
        {
            parties.NextMatch = null;
            match.Show();
        }
        else if (parties.IsForsaken && !IsPartyOpen)
        {
            parties.Leave(parties.Current, fromGameEnd: false);
        }
    }
}
