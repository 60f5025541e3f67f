using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

// The way back into a match that the player dropped out of.
public sealed partial class NetService
{
    public bool HasWayBack => LastMatch.Token.Length > 0 && !GameSettings.is_offline_mode
        && (parties.Current is not { IsShared: true } party || party.LobbyID == LastMatch.Party);

    public bool IsBack => search is { IsBack: true };

    /// <summary>Somebody else plays the match, or friends may still be on their way into it.</summary>
    private bool IsMatchShared => Client.CurrentRoom is { PlayerCount: > 1 } || parties.Current is { IsShared: true };

    /// <summary>Token of the match if it goes on without the player; blank while it would end with him.</summary>
    private string SharedMatch => IsMatchShared ? _roomToken : "";

    public void ForgetRoom()
    {
        _roomToken = "";
        // Not a room in which he only waited: there he may still meet the others.
        if (LastMatch.Token is { Length: > 0 } match)
            leftMatch = match;
        LastMatch.End();
    }

    protected override void OnFrame()
    {
        if (search is { IsLoading: true } && Client is { CurrentRoom: not null, OfflineMode: false })
            LastMatch.Change(SharedMatch);
    }

    /// <summary>
    /// The server is lost in a match. A player who fights only bots needs no server and plays on; so does everybody once time is up, since
    /// only the result is left to read. Otherwise the players return to the lobby, and find each other in the next match.
    /// </summary>
    private bool PlaysOnAlone()
    {
        if (GameModeManager.CurrentGameMode is not { IsResultTold: false } mode || mode.GetOwnerPlayer() is null)
            return false;
        if (IsMatchShared && mode.CurrentGameState != GameState.Finish)
            return false;
        // There is no way back to keep: on the server nobody is left in this match.
        ForgetRoom();
        // Nor does the party play any more, whose members may come back while this one still fights.
        parties.LeaveMatch();
        return true;
    }

    public void TellMissedEnd() => Dispatch(NotificationType.ShowNotification, new ShowNotificationParams
    {
        Title = localeService.GetString("ids_match_over_title"),
        Body = localeService.GetString("ids_match_over_text"),
    });
}
