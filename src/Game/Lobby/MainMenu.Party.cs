using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

// What happens with the player's party while the player is in the lobby.
public sealed partial class MainMenu
{
    /// <inheritdoc/>
    public bool IsSeen => WasScreenShown && !dialogService.IsAnyOpen(static view => view.ViewName == ViewName.LoadingScreen);

    private bool IsPartyOpen => dialogService.IsAnyOpen(static view => view.ViewName == ViewName.TeamLobbyScreen);

    /// <summary>The player sees the party's page, and with it who joins and leaves. False while the search's dialog covers it.</summary>
    private bool IsPartyRead => IsPartyOpen && !dialogService.IsAnyOpen(static view => view.ViewName == ViewName.SearchMatchDialog);

    protected override void OnFrame()
    {
        if (playerDataService?.CurrentTeamLobby is not { } party || !IsSeen)
            return;
        if (party.NextMatch is { } match)
        {
            party.NextMatch = null;
            match.Show();
        }
        else if (party.IsForsaken && !IsPartyOpen)
        {
            playerDataService.DeleteTeamLobby(party, fromGameEnd: false);
        }
    }
}
