namespace Sixfold.Online.Links;

/// <summary>
/// Long messages travel in parts, one right after another. Each direction has one unfinished message at most, so neither end can fill the
/// other's memory with beginnings.
/// </summary>
internal sealed class MessageParts
{
    public const int MaxMessageSize = 256 * 1024;

    /// <summary>Fits into one packet on every network.</summary>
    public const int PartSize = 960;

    private readonly MemoryStream begun = new();

    /// <summary>In how many parts a message of this length travels.</summary>
    public static int CountOf(int length) => 1 + Math.Max(0, length - 1) / PartSize;

    /// <summary>Takes the next part off a message. It goes on while something is left.</summary>
    public static ReadOnlySpan<byte> Take(ref ReadOnlySpan<byte> rest, Delivery delivery)
    {
        if (rest.Length > MaxMessageSize)
            throw new ArgumentException($"A message of {rest.Length} bytes is too long.");

        // What may get lost is never longer than a packet.
        var part = delivery == Delivery.Fleeting ? rest : rest[..Math.Min(rest.Length, PartSize)];
        rest = rest[part.Length..];
        return part;
    }

    /// <param name="message">The part that came in; then the whole message, or nothing while it goes on.</param>
    /// <returns>False when it grows longer than any may be, or in smaller steps than it has to.</returns>
    public bool TryJoin(bool goesOn, ref ReadOnlySpan<byte> message)
    {
        if (!goesOn && begun.Length == 0)
            return true;

        if (begun.Length + message.Length > MaxMessageSize || (goesOn && message.Length != PartSize))
            return false;

        begun.Write(message);
        message = goesOn ? default : begun.GetBuffer().AsSpan(0, (int)begun.Length);
        if (goesOn)
            return true;

        begun.SetLength(0);
        if (begun.Capacity > 16 * PartSize)
            begun.Capacity = 0;

        return true;
    }
}
