/*
 * Judges the bots by two kinds of rehearsal. `Share` lets players of a given `Skill` fight many
 * duels and gives the percentage they win; whole matches are then played on one level and searched
 * for faults, quiet zones and a team that never wins.
 */
using Sixfold.Engine;
using Sixfold.Rehearsal;

namespace Sixfold.Bench;

/// <summary>Whether bots are worth playing against: how often players of a given hand beat them, and what goes wrong in whole matches.</summary>
public sealed class FightFigures : IFigure
{
    private const int Duels = 400;

    /// <summary>Of fewer, one team often wins none by chance.</summary>
    private const int Matches = 16;

    private const string Level = "Farm";

    public string Name => "fights";

    public IEnumerable<Measure> Run()
    {
        var content = Path.Combine(Path.GetDirectoryName(ContentFolder.FindAll()[^1])!, "tools/rehearsal/content");
        // Fought once and judged from both sides: of 400 duels, 160 to 260 may be won.
        var fair = Share(new Skill(0.4f, 3));
        yield return new Measure("fights: duels won, 0.4 s and 3 degrees off, at least", fair, 40, "%", 1, IsMoreBetter: true);
        yield return new Measure("fights: the same, at most", fair, 65, "%");
        yield return new Measure("fights: duels won, 0.2 s and 1 degree off", Share(new Skill(0.2f, 1)), 70, "%", 1, IsMoreBetter: true);
        yield return new Measure("fights: duels won, 0.7 s and 6 degrees off", Share(new Skill(0.7f, 6)), 40, "%", 1, IsMoreBetter: true);

        // Kept as a list, since three measures go through the matches and a lazy sequence could
        // play them anew for each.
        var matches = Rehearsal.Rehearsal.Play(Level, Matches).ToList();
        yield return new Measure($"fights: stuck, lost or dead at once, {Matches} matches on {Level}", matches.Sum(match => match.Faults.Count), 0, "");
        // Puts the same zone of all matches together, so a zone may be quiet in one match if
        // others make up for it.
        var zones = matches.SelectMany(match => match.Zones).GroupBy(zone => zone.Key);
        yield return new Measure("fights: hits in the quietest battle zone", zones.Min(zone => zone.Sum(match => match.Value.Hits)), 20, "", 1, IsMoreBetter: true);
        // A draw counts for neither team. Eleven wins, four wins and a draw give 4; a team without
        // a win gives 0 and breaks the bound.
        yield return new Measure("fights: matches won by the team that wins less", Enumerable.Range(0, 2).Min(team => matches.Count(match => match.Points[team] > match.Points[1 - team])), 1, "", 1, IsMoreBetter: true);

        // The 100.0 keeps the fraction: 181 wins of 400 give 45.25.
        double Share(Skill skill) => Duel.Fight(Duels, skill, folders: content).Wins * 100.0 / Duels;
    }
}
