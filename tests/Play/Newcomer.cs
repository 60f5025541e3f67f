using System.Globalization;

namespace Sixfold.Play;

/// <summary>
/// A player with eyes, keys and mouse only: turns until the wanted thing lies in the middle of the view, and walks there.
/// </summary>
internal sealed class Newcomer(PlayedGame game)
{
    /// <summary>Counts of the mouse for a degree. Measured anew with each turn, since sights slow the mouse down.</summary>
    private float countsForDegree = 7;

    /// <summary>Turns the view to a thing in the world.</summary>
    /// <param name="name">The thing's name.</param>
    /// <param name="tolerance">Degrees that the aim may be off.</param>
    /// <param name="above">Degrees above the thing to aim at.</param>
    /// <param name="height">Metres above it, likewise.</param>
    public void Face(string name, float tolerance = 1, float above = 0, float height = 0)
    {
        var (right, up) = Miss();
        for (var tries = 0; MathF.Abs(right) > tolerance || MathF.Abs(up) > tolerance; tries++)
        {
            Assert.True(tries < 60, $"He can't turn to {name}: {right} {up}");
            Turn(right, up);
            var (nowRight, nowUp) = Miss();
            Feel(Counts(right), right - nowRight);
            (right, up) = (nowRight, nowUp);
        }

        (float Right, float Up) Miss()
        {
            var (right, up, metres) = Look(name);
            return (right, up + above + float.RadiansToDegrees(MathF.Atan(height / metres)));
        }
    }

    /// <summary>Walks to a thing until a condition holds. He looks again and again where the way goes on, as he may have walked past it or into a corner.</summary>
    public void WalkTo(string name, Func<bool> isThere)
    {
        for (var end = DateTime.UtcNow.AddSeconds(75); !isThere(); Thread.Sleep(60))
        {
            game.Demand(end, $"He doesn't get to {name}.");
            var (right, up, metres) = Look(name, "way");
            // Whoever turns around while he walks goes in circles.
            if (metres > 1 && MathF.Abs(right) < 60)
                Hands.Press("w");
            else
                Hands.Release("w");
            if (metres > 1)
                Turn(right, up);
        }
        Hands.Release("w");
    }

    /// <summary>Goes for the nearest enemy, and fires at any enemy in sight.</summary>
    public void Fight(int seconds)
    {
        for (var end = DateTime.UtcNow.AddSeconds(seconds); DateTime.UtcNow < end; Thread.Sleep(60))
        {
            if (game.Do("foe").Split(' ') is not [var sight, var right, var up, _])
                continue;
            var (isSeen, turn, rise) = (sight == "seen", Number(right), Number(up));
            Turn(turn, isSeen ? rise : 0);
            if (!isSeen)
            {
                Hands.Press("w");
                continue;
            }
            Hands.Release("w");
            if (MathF.Abs(turn) > 4 || MathF.Abs(rise) > 4)
                continue;
            Hands.Hold(1);
            Thread.Sleep(300);
            Hands.LetGo(1);
        }
        Hands.Release("w");
    }

    /// <summary>Takes a weapon by its key. Other messages of the match may hide its name, so the key may be needed twice.</summary>
    public void TakeInHand(string weapon, string key)
    {
        for (var end = DateTime.UtcNow.AddSeconds(60); !game.IsThere("AnnouncerLine") || !game.Do("read AnnouncerLine").Contains($"{weapon} equipped", StringComparison.Ordinal); Thread.Sleep(500))
        {
            game.Demand(end, $"He has no {weapon}.");
            Hands.Strike("1", key);
        }
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private int Counts(float degrees) => (int)Math.Clamp(degrees * countsForDegree, -300, 300);

    /// <summary>Waits for the second picture after the turn. The first may still be from before it, and would cause another turn.</summary>
    private void Turn(float right, float up)
    {
        Hands.Push(Counts(right), -Counts(up));
        game.Do("sleep 0");
    }

    private void Feel(int counts, float degrees)
    {
        if (Math.Abs(counts) > 15 && counts / degrees is > 2 and < 60 and var felt)
            countsForDegree = felt;
    }

    private (float Right, float Up, float Metres) Look(string name, string order = "look")
    {
        var numbers = Array.ConvertAll(game.Do($"{order} {name}").Split(' '), Number);
        return (numbers[0], numbers[1], numbers[2]);
    }
}
