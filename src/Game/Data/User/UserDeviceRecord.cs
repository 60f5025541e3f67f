namespace Sixfold.Game.Data;

/// <summary>What belongs to this device and not to the profile.</summary>
public sealed class UserDeviceRecord : WriteableDBRecord
{
    /// <summary>A fingerprint of the device's id. The id itself is the login and lies nowhere but in its own file.</summary>
    [DBField("deviceId")] public string deviceId = "";

    /// <summary>The account that this device is being moved to; blank otherwise.</summary>
    [DBField("movingTo")] public string movingTo = "";

    /// <summary>The token of the match that the player is in; blank once he has left it himself.</summary>
    [DBField("lastRoom")] public string lastRoom = "";

    /// <summary>When he entered it, UTC.</summary>
    [DBField("lastRoomTime")] public DateTime lastRoomTime;

    /// <summary>He has read that he dropped out of it.</summary>
    [DBField("isLossTold")] public bool isLossTold;
}
