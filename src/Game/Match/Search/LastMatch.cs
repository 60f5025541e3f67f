using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>
/// The match that the player is in, or has dropped out of and may come back to. It is stored on the device, so the player can also come back
/// after the program was stopped. It begins when the match starts to load, and ends when its result is booked, when the player leaves by
/// himself, or when it can't run any more: once nobody else is in it, or its server has ended.
/// </summary>
internal static class LastMatch
{
    /// <summary>How long a match can last, with the time in which it loads and its players read their results.</summary>
    private static TimeSpan Longest => TimeSpan.FromSeconds(GameSettings.Instance.GamePlayDuration) + TimeSpan.FromMinutes(2);

    /// <summary>Names the match's room for as long as that exists; blank when there is none to come back to.</summary>
    public static string Token
    {
        get
        {
            if (Device is not { lastRoom.Length: > 0 } device)
                return "";
            // Once the clock was set back, nobody knows how long ago that was. The time counts anew.
            if (device.lastRoomTime > DateTime.UtcNow)
                device.lastRoomTime = DateTime.UtcNow;
            return device.lastRoomTime > World.Current.Module<PlayerBackend>().Client.ServerStart && DateTime.UtcNow - device.lastRoomTime < Longest ? device.lastRoom : "";
        }
    }

    /// <summary>Null while the game starts over, when the database is closed.</summary>
    private static UserDeviceRecord? Device => UserDBManager.WasInited ? UserDBManager.userDevice.Current : null;

    /// <summary>Id of the party that the player was in then; blank for none.</summary>
    public static string Party => Device?.lastRoomParty ?? "";

    /// <param name="token">Blank while the match would end with the player.</param>
    public static void Begin(string token, string party) => Write(token, party);

    /// <summary>Call it when others may have come into the match or left it.</summary>
    /// <inheritdoc cref="Begin" path="/param"/>
    public static void Change(string token)
    {
        if (Device is not { } device || device.lastRoom == token)
            return;
        device.lastRoom = token;
        device.Save();
    }

    public static void End()
    {
        if (Device is { lastRoom.Length: > 0 })
            Write("", "");
    }

    /// <summary>True once for each match that the player has dropped out of, so that he is told once.</summary>
    public static bool TakeLoss()
    {
        if (Token.Length == 0 || Device is not { isLossTold: false } device)
            return false;
        device.isLossTold = true;
        device.Save();
        return true;
    }

    private static void Write(string token, string party)
    {
        if (Device is not { } device)
            return;
        (device.lastRoom, device.lastRoomParty, device.lastRoomTime, device.isLossTold) = (token, party, DateTime.UtcNow, false);
        device.Save();
    }
}
