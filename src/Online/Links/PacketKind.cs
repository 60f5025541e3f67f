namespace Sixfold.Online.Links;

/// <summary>First byte of every packet once a connection has keys. Numbers are part of the protocol.</summary>
[Flags]
internal enum PacketKind : byte
{
    /// <summary>Closed with the connection's own key.</summary>
    Own,

    /// <summary>Signed with the key that all members of a room share.</summary>
    Shared,

    /// <summary>Brings that key, itself closed with the connection's own.</summary>
    SharedKey,

    /// <summary>Added to the others: the message goes on in the next packet of the same <see cref="Delivery"/>.</summary>
    GoesOn = 0x80,
}
