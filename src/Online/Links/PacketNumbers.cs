namespace Sixfold.Online.Links;

/// <summary>Numbers the packets of one direction, or tells which of those that come in are due: none counts twice or after a later one.</summary>
internal sealed class PacketNumbers
{
    /// <summary>The last number of each <see cref="Delivery"/>.</summary>
    private readonly uint[] last = new uint[3];

    /// <summary>A bit for each of the 64 fleeting packets up to the last that was here.</summary>
    private ulong seen;

    public uint Next(Delivery delivery) => checked(++last[(int)delivery]);

    /// <summary>The packet never left, and the next one has its number.</summary>
    public void TakeBack(Delivery delivery) => last[(int)delivery]--;

    public bool IsDue(uint number, Delivery delivery)
    {
        var newest = last[(int)delivery];
        if (delivery == Delivery.Fleeting)
            return number > newest || (newest - number < 64 && (seen >> (int)(newest - number) & 1) == 0);

        return number == newest + 1;
    }

    /// <summary>Only once the packet has proven genuine.</summary>
    public void Remember(uint number, Delivery delivery)
    {
        ref var newest = ref last[(int)delivery];
        if (delivery == Delivery.Fleeting)
        {
            if (number > newest)
                seen = number - newest < 64 ? seen << (int)(number - newest) : 0;

            seen |= 1UL << (int)(Math.Max(newest, number) - number);
        }

        newest = Math.Max(newest, number);
    }
}
