using Sixfold.Engine;

namespace Sixfold.Game.Tests.Stories;

public sealed class StoryTellerTests
{
    [Fact]
    [Provokes("")]
    public void All_that_fail_are_told_with_their_steps_and_the_same_seed_tells_the_same()
    {
        var told = new List<string>();
        for (var i = 0; i < 2; i++)
        {
            var teller = new StoryTeller<Counter>(
                [
                    new("up", 3, static _ => true, static counter => counter.Value++),
                    new("down", 1, static counter => counter.Value > 0, static counter => counter.Value--),
                    new("never", 100, static _ => false, static _ => throw new InvalidOperationException()),
                ],
                static _ => new Counter(),
                static (counter, story) =>
                {
                    story.Note($"{counter.Value}");
                    if (story.Seed == 2)
                        story.Fail("two");
                    if (story.Seed == 3)
                        Log.Error("three");
                })
            { Length = 20 };
            var failure = Assert.ThrowsAny<Exception>(() => teller.TellOnly([1, 2, 3])).Message;
            Assert.StartsWith("Failed: 2 3\n", failure);
            var again = Assert.ThrowsAny<Exception>(() => teller.TellAgain(failure)).Message;
            Assert.Equal(Steps(failure), Steps(again));
            told.Add(Steps(failure));
        }

        Assert.Contains("down", told[0]);
        Assert.Equal(told[0], told[1]);
    }

    private static string Steps(string report) =>
        string.Join('\n', report.Split('\n').Select(static line => line.Length > 12 ? line[12..] : line).Where(static line => line is "up" or "down"));

    private sealed class Counter : IDisposable
    {
        public int Value { get; set; }

        public void Dispose()
        {
        }
    }
}
