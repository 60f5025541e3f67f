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
    public void Members_open_what_one_of_them_signed_once_and_unchanged()
    {
        var server = new SharedSeal();
        var member = new SharedSeal(server.Key);
        var first = Sign("one"u8, Delivery.Ordered);
        var second = Sign("two"u8, Delivery.Ordered);
        var loose = Sign("three"u8, Delivery.Fleeting);

        // A newcomer misses what was said before, but nothing comes twice, late or another way.
        Assert.True(member.TryOpen(second, Delivery.Ordered, out var message));
        Assert.Equal("two"u8, message);
        Assert.False(member.TryOpen(second, Delivery.Ordered, out _));
        Assert.False(member.TryOpen(first, Delivery.Ordered, out _));
        Assert.False(member.TryOpen(loose, Delivery.Urgent, out _));
        for (var i = 0; i < loose.Length; i++)
        {
            loose[i] ^= 1;
            Assert.False(member.TryOpen(loose, Delivery.Fleeting, out _));
            loose[i] ^= 1;
        }

        Assert.True(member.TryOpen(loose, Delivery.Fleeting, out _));

        byte[] Sign(ReadOnlySpan<byte> message, Delivery delivery) => server.Sign(ref message, delivery).ToArray();
    }

    private static byte[] Count(int length) => Enumerable.Range(0, length).Select(number => (byte)number).ToArray();
}
