using Sixfold.Online.Links;

namespace Sixfold.Online.Tests;

public sealed class SignatureTests
{
    /// <summary>The example that the signature's inventors give, and the first of their table.</summary>
    [Theory]
    [InlineData(15, 0xa129ca6149be45e5)]
    [InlineData(0, 0x726fdb47dd0e0e31)]
    public void Signatures_are_those_of_the_standard(int length, ulong expected) =>
        Assert.Equal(expected, new SipHash(Count(16)).Compute(Count(length)));

    [Fact]
    public void A_mark_holds_for_one_packet_as_it_was_sent()
    {
        var (here, there) = (Count(16), Count(32)[16..]);
        var sender = new PacketMark(here, there);
        var receiver = new PacketMark(there, here);
        var first = Mark("one"u8);
        var second = Mark("two"u8);
        for (var i = 0; i < second.Length; i++)
        {
            second[i] ^= 1;
            Assert.False(receiver.IsOn(second));
            second[i] ^= 1;
        }

        // Packets overtake each other, but none counts twice, and none goes back to who sent it.
        Assert.False(receiver.IsProven);
        Assert.True(receiver.IsOn(second) && receiver.IsOn(first) && receiver.IsProven);
        Assert.False(receiver.IsOn(second) || receiver.IsOn(first) || sender.IsOn(Mark("three"u8)));

        byte[] Mark(ReadOnlySpan<byte> content)
        {
            byte[] packet = [.. content, .. new byte[PacketMark.Size]];
            sender.Put(packet);
            return packet;
        }
    }

    private static byte[] Count(int length) => Enumerable.Range(0, length).Select(number => (byte)number).ToArray();
}
