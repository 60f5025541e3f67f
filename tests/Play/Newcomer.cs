using System.Globalization;

namespace Sixfold.Play;

/// <summary>Somebody who plays with eyes, keys and mouse: he turns until what he wants lies in the middle, and walks there.</summary>
internal sealed class Newcomer(PlayedGame game)
{
    /// <summary>Counts of the mouse for a degree; wrong by half it only takes him longer.</summary>
    private const float CountsForDegree = 7;

    /// <summary>Turns the view to a thing in the world.</summary>
    /// <param name="name">The thing's name.</param>
    /// <param name="tolerance">Degrees that he may be off.</param>
    /// <param name="above">Degrees above it that he aims at.</param>
    public void Face(string name, float tolerance = 1, float above = 0)
    {
        for (var tries = 0; tries < 60; tries++)
        {
            var (right, up, _) = Look(name);
            up += above;
            if (MathF.Abs(right) < tolerance && MathF.Abs(up) < tolerance)
                return;
            Hands.Push(Counts(right), -Counts(up));
            Thread.Sleep(60);
        }
        Assert.Fail($"He can't turn to {name}: {Look(name)}");
    }

    /// <summary>Walks towards a thing until a condition holds.</summary>
    public void WalkTo(string name, Func<bool> isThere)
    {
        Hands.Press("w");
        for (var end = DateTime.UtcNow.AddSeconds(25); !isThere(); Thread.Sleep(60))
        {
            if (DateTime.UtcNow > end)
                Assert.Fail($"He doesn't get to {name}: {Look(name)}");
            var (right, up, metres) = Look(name);
            if (metres > 1)
                Hands.Push(Counts(right), -Counts(up + 12));
        }
        Hands.Release("w");
    }

    /// <summary>Goes for the nearest enemy, and fires at whom he sees.</summary>
    public void Fight(int seconds)
    {
        for (var end = DateTime.UtcNow.AddSeconds(seconds); DateTime.UtcNow < end; Thread.Sleep(60))
        {
            if (game.Do("foe").Split(' ') is not [var sight, var right, var up, _])
                continue;
            var (isSeen, turn, rise) = (sight == "seen", Number(right), Number(up));
            Hands.Push(Counts(turn), -Counts(isSeen ? rise : 0));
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

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private static int Counts(float degrees) => (int)Math.Clamp(degrees * CountsForDegree, -300, 300);

    private (float Right, float Up, float Metres) Look(string name)
    {
        var numbers = Array.ConvertAll(game.Do($"look {name}").Split(' '), Number);
        return (numbers[0], numbers[1], numbers[2]);
    }
}
