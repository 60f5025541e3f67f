using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

// What becomes of the player's party while he is in the lobby.
public sealed partial class MainMenu
{
    /// <summary>The lobby's first screen is there, and nothing covers the way in or out.</summary>
    internal bool IsSeen => WasScreenShown && !dialogService.IsAnyOpen(static view => view.ViewName == ViewName.LoadingScreen);

    private bool IsPartyOpen => dialogService.IsAnyOpen(static view => view.ViewName == ViewName.TeamLobbyScreen);

    /// <summary>While the way into a match covers its page, nobody reads there who comes and goes.</summary>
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
