using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>
/// How good a person has been lately, from -100 to 100; 0 before the first match. It rises when the person wins more fights than the
/// present form lets expect, so it soon shows which bots are a fair match.
/// </summary>
public static class PlayerForm
{
    private const int Best = 100;

    /// <summary>How much the form changes for each fight won or lost beyond what was expected.</summary>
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

    /// <summary>Reads the form that another client tells; 0 when there is none.</summary>
    public static int Read(object? value) => value is int form ? Limit(form) : 0;

    private static int Limit(int form) => Math.Clamp(form, -Best, Best);
}
