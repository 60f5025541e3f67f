using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>
/// How good a person has been of late, from -100 to 100, and 0 before the first match. It rises for whoever wins more fights than it lets
/// expect, so it soon says which bots are a match for him.
/// </summary>
public static class PlayerForm
{
    private const int Best = 100;

    /// <summary>What one fight more than expected, won or lost, changes.</summary>
    private const float Step = 5;

    /// <summary>By how much a person at 0 and one at 100 should win more fights than they lose, as shares of all.</summary>
    private const float UsualLead = 0.09f, BestLead = 0.14f;

    /// <summary>The form after a match.</summary>
    public static int After(int form, int kills, int deaths)
    {
        var expected = float.Lerp(UsualLead, BestLead, (float)form / Best) * (kills + deaths);
        return Limit(form + (int)MathF.Round(Step * (kills - deaths - expected)));
    }

    public static int Average(IReadOnlyCollection<Player> people) =>
        people.Count == 0 ? 0 : (int)people.Average(static person => person.Form);

    /// <summary>What another client tells; 0 when it tells none.</summary>
    public static int Read(object? value) => value is int form ? Limit(form) : 0;

    private static int Limit(int form) => Math.Clamp(form, -Best, Best);
}
