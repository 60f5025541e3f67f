namespace Sixfold.Online.Links;

/// <summary>First byte of every packet once a connection has keys. Numbers are part of the protocol.</summary>
internal enum PacketKind : byte
{
    /// <summary>Closed with the connection's own key.</summary>
    Own,

    /// <summary>Signed with the key that all members of a room share.</summary>
    Shared,

    /// <summary>Brings that key, itself closed with the connection's own.</summary>
    SharedKey,
}
