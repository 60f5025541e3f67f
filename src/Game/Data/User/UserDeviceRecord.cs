namespace Sixfold.Game.Data;

/// <summary>What belongs to this device and not to the profile.</summary>
public sealed class UserDeviceRecord : WriteableDBRecord
{
    /// <summary>A fingerprint of the device's id. The id itself is the login and lies nowhere but in its own file.</summary>
    [DBField("deviceId")] public string deviceId = "";

    /// <summary>The account that this device is being moved to; blank otherwise.</summary>
    [DBField("movingTo")] public string movingTo = "";

    /// <summary>The token of the match that the player is in with others; blank once the player has left it on purpose.</summary>
    [DBField("lastRoom")] public string lastRoom = "";

    /// <summary>The party that he was in then, which alone leads him back there; blank for none.</summary>
    [DBField("lastRoomParty")] public string lastRoomParty = "";

    /// <summary>The seal that lay beside the file when it was written last; see <see cref="UserDBSeal"/>.</summary>
    [DBField("seal")] public string seal = "";

    /// <summary>Names the count of changes that goes on in this file. An older copy in its place begins another.</summary>
    [DBField("count")] public string count = "";

    /// <summary>When the player entered that match, UTC.</summary>
    [DBField("lastRoomTime")] public DateTime lastRoomTime;

    /// <summary>The player has been told about dropping out of that match.</summary>
    [DBField("isLossTold")] public bool isLossTold;
}
