namespace Sixfold.Online.Links;

/// <summary>How a message travels. Numbers are part of the protocol.</summary>
internal enum Delivery : byte
{
    /// <summary>Arrives soon or never.</summary>
    Fleeting,

    /// <summary>Arrives, after everything that was sent in order before it.</summary>
    Ordered,

    /// <summary>Arrives, and waits for nothing but urgent messages before it.</summary>
    Urgent,
}
