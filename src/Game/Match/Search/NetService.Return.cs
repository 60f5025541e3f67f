using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

// The way back into a match that the player dropped out of. The device remembers the room too, in case the program is started anew.
public sealed partial class NetService
{
    /// <summary>How long a match can last, with the time in which its players read their results.</summary>
    private static readonly TimeSpan LongestMatch = TimeSpan.FromMinutes(10);

    /// <summary>The match that the program was stopped in. Blank when there is none that could still run.</summary>
    private static string RoomOnDevice => DateTime.UtcNow - UserDBManager.userDevice.Current.lastRoomTime < LongestMatch ? UserDBManager.userDevice.Current.lastRoom : "";

    private void RememberRoom(string token)
    {
        _roomToken = token;
        WriteToDevice(Client.OfflineMode ? "" : token);
    }

    public void ForgetRoom()
    {
        _roomToken = "";
        WriteToDevice("");
    }

    /// <summary>
    /// The server is lost in a match. A player who fights only bots needs no server and plays on; so does everybody once time is up, since
    /// only the result is left to read. Otherwise the players return to the lobby, and find each other in the next match.
    /// </summary>
    private bool PlaysOnAlone()
    {
        if (GameModeManager.CurrentGameMode is not { IsResultTold: false } mode || mode.GetOwnerPlayer() is null)
            return false;
        // Friends may still be on their way into the match.
        var hasOthers = Client.CurrentRoom is { PlayerCount: > 1 } || playerDataService.CurrentTeamLobby is { IsShared: true };
        if (hasOthers && mode.CurrentGameState != GameState.Finish)
            return false;
        // There is no way back to keep: on the server nobody is left in this match.
        ForgetRoom();
        return true;
    }

    /// <summary>Token of the match to return to; blank when there is none. Forgets it, so that only one search tries.</summary>
    private string TakeLastRoom()
    {
        var last = HasToken ? _roomToken : RoomOnDevice;
        ForgetRoom();
        return last;
    }

    public void TellMissedEnd() => Dispatch(NotificationType.ShowNotification, new ShowNotificationParams
    {
        Title = localeService.GetString("ids_match_over_title"),
        Body = localeService.GetString("ids_match_over_text"),
    });

    private static void WriteToDevice(string token)
    {
        // While the game starts over, the database is closed.
        if (!UserDBManager.WasInited || UserDBManager.userDevice.Current is not { } device || (device.lastRoom, device.isLossTold) == (token, false))
            return;
        (device.lastRoom, device.lastRoomTime, device.isLossTold) = (token, DateTime.UtcNow, false);
        device.Save();
    }
}
