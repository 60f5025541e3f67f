/*
 * Gives LifePace the times at which players return: an honest one, 3 to 4 s apart but delayed by
 * up to 5 s, must always pass, a hasty one only a few times.
 */
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Core;

namespace Sixfold.Game.Tests.Match;

public sealed class LifePaceTests
{
    [Fact]
    public void Only_who_returns_before_his_time_is_stopped_however_bad_a_line_is()
    {
        using var game = new GameWorld();
        var random = new Random(3);
        var (honest, cheat) = (new LifePace(), new LifePace());
        var arrival = 0.0;
        for (var time = 1.0; time < 300; time += 3 + random.NextDouble())
        {
            // What is held back brings the next ones late, too.
            arrival = Math.Max(arrival, time + (random.Next(3) == 0 ? 5 : 0.1) * random.NextDouble());
            Assert.True(honest.Take(arrival));
        }

        // 112 deaths at 14 a second fill 8 s, of which one to six may pass.
        Assert.InRange(Enumerable.Range(0, 112).Count(death => cheat.Take(1 + death / 14.0)), 1, 6);
    }
}
