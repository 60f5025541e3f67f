namespace Sixfold.Online.Rooms;

/// <summary>First byte of what a client sends. Numbers are part of the protocol; 0 is the link's own.</summary>
internal enum RoomRequest : byte
{
    JoinRandom = 1,
    JoinByName,
    Create,
    SetRoomProperties,
    SetRoomFlags,
    SetPlayerProperties,
    RaiseEvent,
    Call,
    CreateObject,
    DestroyObject,
    Move,
    Time,
    JoinOrCreate,

    /// <summary>Sound and the like: goes to the others as it is, or gets lost.</summary>
    Stream,

    /// <summary>Whether this client is master still, after it has heard nothing for a while.</summary>
    AskMaster,

    /// <summary>Whether this client loads a level and may say nothing for a while.</summary>
    Loading,
}
