using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

// What becomes of the player's party while he is in the lobby.
public sealed partial class MainMenu
{
    /// <inheritdoc/>
    public bool IsSeen => WasScreenShown && !dialogService.IsAnyOpen(static view => view.ViewName == ViewName.LoadingScreen);

    private bool IsPartyOpen => dialogService.IsAnyOpen(static view => view.ViewName == ViewName.TeamLobbyScreen);

    /// <summary>While the way into a match covers its page, nobody reads there who comes and goes.</summary>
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
