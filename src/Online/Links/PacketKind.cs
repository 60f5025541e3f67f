namespace Sixfold.Online.Links;

/// <summary>First byte of every message's packets. Numbers are part of the protocol.</summary>
[Flags]
internal enum PacketKind : byte
{
    /// <summary>Closed with the connection's own key.</summary>
    Private,

    /// <summary>
    /// Readable, because all members of a room hear it. Like every packet it has the connection's mark, so it can't come from anybody else.
    /// </summary>
    Public,

    /// <summary>Added to the others: the message goes on in the next packet of the same <see cref="Delivery"/>.</summary>
    GoesOn = 0x80,
}
