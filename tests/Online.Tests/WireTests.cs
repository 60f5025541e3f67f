using System.Numerics;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Tests;

public sealed class WireTests
{
    [Fact]
    public void Damaged_messages_are_refused_without_harm()
    {
        var writer = new WireWriter();
        writer.Values([1, "text", new[] { 1, 2, 3 }, new object?[] { new Dictionary<int, int> { [1] = 2 }, new[] { Vector3.One } }]);
        var sound = writer.Written.ToArray();
        var random = new Random(5);
        var memory = GC.GetAllocatedBytesForCurrentThread();
        for (var round = 0; round < 20_000; round++)
        {
            var damaged = sound[..random.Next(1, sound.Length + 1)];
            for (var hits = random.Next(1, 4); hits > 0; hits--)
                damaged[random.Next(damaged.Length)] = (byte)random.Next(256);

            // What the server lets pass unbuilt must be what a client can build.
            Assert.Equal(IsAccepted(damaged, build: true), IsAccepted(damaged, build: false));
        }

        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - memory, 0, 100_000_000);
    }

    [Fact]
    public void Only_known_kinds_travel_and_nesting_has_an_end()
    {
        object?[] nested = [];
        for (var depth = 0; depth < 20; depth++)
            nested = [nested];

        foreach (var value in new object[] { 1L, 1.0, 'c', (byte)1, DayOfWeek.Friday, new uint[1], new DayOfWeek[1], new[] { "text" }, nested })
            Assert.Throws<ArgumentException>(() => new WireWriter().Value(value));
    }

    private static bool IsAccepted(byte[] message, bool build)
    {
        var reader = new WireReader(message);
        try
        {
            if (build)
                reader.Values();
            else
                reader.SkipValues();

            return true;
        }
        catch (WireException)
        {
            return false;
        }
    }
}
