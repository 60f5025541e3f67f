namespace Sixfold.Online.Wire;

/// <summary>What a UDP connection is for. Numbers are part of the protocol.</summary>
internal enum OnlineService : byte
{
    Rooms = 1,
    Chat = 2,
    Voice = 3,
}
