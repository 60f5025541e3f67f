using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

// The way back into a match that the player dropped out of. The device remembers the room too, for whoever starts the program anew.
public sealed partial class NetService
{
    /// <summary>With the time that its players take for their results.</summary>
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
    /// The server is lost. Whoever fights bots needs none for it, and once time is up none has anything to add. Others stand in the lobby
    /// again, and find each other in the next match.
    /// </summary>
    private bool PlaysOnAlone()
    {
        if (GameModeManager.CurrentGameMode is not { IsResultTold: false } mode || mode.GetOwnerPlayer() is null)
            return false;
        // Friends may still be on their way into the match.
        var hasOthers = Client.CurrentRoom is { PlayerCount: > 1 } || playerDataService.CurrentTeamLobby is { IsShared: true };
        if (hasOthers && mode.CurrentGameState != GameState.Finish)
            return false;
        // Nobody else keeps this match for him.
        ForgetRoom();
        return true;
    }

    /// <summary>Blank when there is none. It serves one try.</summary>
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
