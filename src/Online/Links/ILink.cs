namespace Sixfold.Online.Links;

/// <summary>A client's way to a hub.</summary>
internal interface ILink
{
    LinkState State { get; }

    /// <summary>Why it closed.</summary>
    DisconnectCause Cause { get; }

    /// <summary>The server's; blank until open.</summary>
    string Region { get; }

    /// <summary>Milliseconds there and back.</summary>
    int RoundTripTime { get; }

    /// <summary>Seconds that the message which is being handed over has waited for <see cref="Poll"/>.</summary>
    double Waited { get; }

    void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered);

    /// <summary>Sends what others hear as well, so it is no secret. Costs a busy server far less.</summary>
    void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery);

    /// <summary>True once after the other side fell silent for so long that it may have counted this one as gone.</summary>
    bool TakeSilence();

    /// <summary>Sends now what would otherwise wait some milliseconds for company.</summary>
    void Flush();

    /// <summary>Hands over what came in, on the caller's thread.</summary>
    void Poll(MessageHandler received);

    /// <summary>Ends the link on purpose. What was sent before still arrives; nothing is delivered any more.</summary>
    /// <returns>Ends when the server knows, or after a moment.</returns>
    Task Close();
}
