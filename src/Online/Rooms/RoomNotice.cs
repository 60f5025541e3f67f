namespace Sixfold.Online.Rooms;

/// <summary>First byte of what the server sends. Numbers are part of the protocol.</summary>
internal enum RoomNotice : byte
{
    Joined = 1,
    JoinFailed,
    PlayerEntered,
    PlayerLeft,
    RoomProperties,
    RoomPropertiesRefused,
    RoomFlags,
    PlayerProperties,
    Event,
    Call,
    ObjectCreated,
    ObjectDestroyed,
    Moved,
    Time,
    Stream,

    /// <summary>A call to the present master.</summary>
    MasterCall,

    /// <summary>Who is master from here on.</summary>
    Master,

    /// <summary>The next of the client's own calls to all has passed.</summary>
    CallPassed,
}
