using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

// The way back into a match that the player dropped out of.
public sealed partial class NetService
{
    /// <summary>The server refuses longer filters.</summary>
    private const int MostMisleaders = 24;

    /// <summary>Some matches, as there may be several of them.</summary>
    private const double SecondsAvoided = 1800;

    /// <summary>By which an honest master's match may end too early.</summary>
    private const float SecondsOfDoubt = 5;

    /// <summary>User ids of the masters whose rooms lately led nowhere, and when that was.</summary>
    private readonly Dictionary<string, double> misleaders = [];

    /// <summary>When the first of the searches began that led nowhere one after the other; null after a match.</summary>
    private double? astraySince;

    public bool HasWayBack => LastMatch.Token.Length > 0 && !GameSettings.is_offline_mode
        && (parties.Current is not { IsShared: true } party || party.LobbyID == LastMatch.Party);

    public bool IsBack => search is { IsBack: true };

    public void ForgetRoom()
    {
        if (search is { IsLoading: true } && Client is { OfflineMode: false, CurrentRoom: not null })
        {
            if (HadMatch(search))
                astraySince = null;
            else
                AvoidMaster(search);
        }
        _roomToken = "";
        LastMatch.End();
    }

    /// <summary>Whether the player had a place in a match that lasted, and the master who was there before him took part in it.</summary>
    private static bool HadMatch(MatchSearch search) =>
        GameModeManager.CurrentGameMode is { } mode && mode.GetOwnerPlayer() is not null && mode.GetPlayerGameInfoByPlayfabId(search.Master) is not null
        && (mode.CurrentGameState != GameState.Finish || mode.GameTimeLeft < SecondsOfDoubt);

    /// <summary>The next searches lead elsewhere, also when he opens another room.</summary>
    private void AvoidMaster(MatchSearch search)
    {
        if (search.RoomName.Length > 0 || search.Master == Client.LocalPlayer.UserId)
            return;
        misleaders[search.Master] = Time.RealNow;
        if (!(Time.RealNow - astraySince < LongestAstray))
            astraySince = search.Begun;
    }

    private string LeaveOutMisleaders() => string.Concat(misleaders.Where(static one => Time.RealNow - one.Value < SecondsAvoided)
        .OrderByDescending(static one => one.Value).Take(MostMisleaders).Select(static one => $" and {RoomClient.MasterInFilter} <> '{one.Key}'"));

    /// <summary>
    /// The server is lost in a match. A player who fights only bots needs no server and plays on; so does everybody once time is up, since
    /// only the result is left to read. Otherwise the players return to the lobby, and find each other in the next match.
    /// </summary>
    private bool PlaysOnAlone()
    {
        if (GameModeManager.CurrentGameMode is not { IsResultTold: false } mode || mode.GetOwnerPlayer() is null)
            return false;
        // Friends may still be on their way into the match.
        var hasOthers = Client.CurrentRoom is { PlayerCount: > 1 } || parties.Current is { IsShared: true };
        if (hasOthers && mode.CurrentGameState != GameState.Finish)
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
