using System.Collections.Concurrent;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>What many matches have in common: how long a life lasts and how it ends, which gun wins, and how open a match stays.</summary>
internal sealed class Balance
{
    /// <summary>
    /// How many players play at the same time. Rooms count real time: on a crowded machine matches would be over before they are played.
    /// </summary>
    private static readonly int People = Math.Max(Environment.ProcessorCount / 2, 1);

    private const int Half = 2;

    /// <summary>Points ahead at half-time that should be enough.</summary>
    private const int Clear = 4;

    private const int LastSeconds = 30;

    /// <summary>Seconds after a respawn in which a fighter shouldn't die.</summary>
    private const float Arrival = 4;

    private readonly IReadOnlyList<string> scenes;
    private readonly Skill? skill;
    private readonly ConcurrentBag<(string Scene, MatchReport Report)> reports = [];
    private readonly ConcurrentBag<int> forms = [];

    /// <param name="scenes">Levels, each played as often as the others.</param>
    /// <param name="matches">On each level.</param>
    /// <param name="rank">Of the room: bots and their guns are of its band.</param>
    /// <param name="skill">The player's; null plays him like a bot.</param>
    public Balance(IReadOnlyList<string> scenes, int matches, int rank, Skill? skill)
    {
        (this.scenes, this.skill) = (scenes, skill);
        var plan = (from seed in Enumerable.Range(1, matches) from scene in scenes select (scene, seed)).ToList();
        Parallel.For(0, People, person =>
        {
            // Each player's matches follow each other: how well one went sets the bots of the next.
            var form = 0;
            for (var i = person; i < plan.Count; i += People)
            {
                var report = Rehearsal.PlayOne(plan[i].scene, plan[i].seed, rank, skill, form);
                reports.Add((plan[i].scene, report));
                if (skill is not null)
                    form = PlayerForm.After(form, report.Player.Kills, report.Player.Deaths);
            }
            forms.Add(form);
        });
    }

    public void Print()
    {
        Console.WriteLine($"{"",-16}{"life",9}{"distance",10}{"deaths",8}{"lead at end",13}{"turned",8}{"held",9}{"open at -30 s",15}{"faults",8}");
        PrintEach(PrintMatches);
        Console.WriteLine($"{"deaths",-16}{"fight",9}{"early",7}{"at home",9}{"behind",8}{"turned away",13}{"by two",8}{"unanswered",12}{"longest lull",14}");
        PrintEach(PrintFalls);
        Console.WriteLine($"{"looks",-16}{"seen at start",15}{"whips",8}{"shots aside",13}{"in walls",10}{"glide",9}{"longest",10}");
        PrintEach(PrintLooks);
        if (skill is not null)
        {
            Console.WriteLine($"{skill}, in the end with a form of {string.Join(", ", forms.Order())}:");
            PrintEach(PrintPlayer);
        }
        PrintGuns([.. reports.SelectMany(report => report.Report.Falls)]);
    }

    private void PrintEach(Action<string, IReadOnlyList<MatchReport>> print)
    {
        foreach (var scene in scenes)
            print(scene, [.. from report in reports where report.Scene == scene select report.Report]);
        if (scenes.Count > 1)
            print("all", [.. reports.Select(report => report.Report)]);
    }

    private static void PrintMatches(string name, IReadOnlyList<MatchReport> matches)
    {
        var falls = matches.SelectMany(match => match.Falls).ToList();
        var turned = matches.Count(match => LeadAt(match, match.Leads.Count / Half) * LeadAt(match, match.Leads.Count) < 0);
        var leads = matches.Where(match => Math.Abs(LeadAt(match, match.Leads.Count / Half)) >= Clear).ToList();
        var held = leads.Count(match => LeadAt(match, match.Leads.Count / Half) * LeadAt(match, match.Leads.Count) > 0);
        var open = matches.Count(match => Math.Abs(LeadAt(match, match.Leads.Count - LastSeconds)) <= 2);
        Console.WriteLine(
            $"{name,-16}{Median(falls.Select(fall => fall.Life)),7:0.0} s{Median(falls.Where(fall => fall.Gun is not null).Select(fall => fall.Distance)),8:0.0} m"
            + $"{(float)falls.Count / matches.Count,8:0.0}{matches.Average(match => Math.Abs(LeadAt(match, match.Leads.Count))),13:0.0}"
            + $"{(float)turned / matches.Count,8:0%}{$"{held}/{leads.Count}",9}{(float)open / matches.Count,15:0%}{matches.Sum(match => match.Faults.Count),8}");
    }

    /// <summary>How the deaths came about. A fighter who falls at once, from behind or without firing back had no part in the fight.</summary>
    private static void PrintFalls(string name, IReadOnlyList<MatchReport> matches)
    {
        var falls = matches.SelectMany(match => match.Falls).Where(fall => fall.Foes > 0).ToList();
        Console.WriteLine(
            $"{name,-16}{Median(falls.Select(fall => fall.Fight)),7:0.0} s{Share(fall => fall.Life < Arrival),7:0%}{Share(fall => fall.IsAtHome),9:0%}{Share(fall => fall.IsFromBehind),8:0%}"
            + $"{Share(fall => fall.IsTurnedAway),13:0%}{Share(fall => fall.Foes > 1),8:0%}{Share(fall => !fall.IsAnswered),12:0%}{Median(matches.Select(match => match.LongestLull)),12:0.0} s");

        float Share(Func<Fall, bool> isSo) => (float)falls.Count(isSo) / Math.Max(falls.Count, 1);
    }

    private static void PrintLooks(string name, IReadOnlyList<MatchReport> matches)
    {
        var looks = matches.Select(match => match.Looks).ToList();
        var glides = looks.SelectMany(look => look.Glides).DefaultIfEmpty().ToList();
        Console.WriteLine(
            $"{name,-16}{Share(look => look.Seen, look => look.Lives),15:0%}{looks.Average(look => look.Whips),8:0.0}{Share(look => look.Aside, look => look.Shots),13:0.0%}"
            + $"{Share(look => look.InWalls, look => look.Bodies),10:0%}{glides.Average(),7:0.0} m{glides.Max(),8:0.0} m");

        float Share(Func<Looks, int> some, Func<Looks, int> all) => (float)looks.Sum(some) / Math.Max(looks.Sum(all), 1);
    }

    private static void PrintPlayer(string name, IReadOnlyList<MatchReport> matches)
    {
        var minutes = matches.Average(match => match.Leads.Count) / 60;
        Console.WriteLine(
            $"{name,-16}wins {(float)matches.Count(match => match.Player.Lead > 0) / matches.Count:0%}, draws {(float)matches.Count(match => match.Player.Lead == 0) / matches.Count:0%}; "
            + $"{matches.Average(match => match.Player.Kills) / minutes:0.0} kills and {matches.Average(match => match.Player.Deaths) / minutes:0.0} deaths a minute");
    }

    /// <summary>Kills for each death of who held it: above 1 wins more than it loses.</summary>
    private static void PrintGuns(IReadOnlyList<Fall> falls)
    {
        Console.WriteLine($"{"guns",-16}{"kills",7}{"deaths",8}{"ratio",7}{"distance",10}");
        foreach (var gun in falls.Select(fall => fall.Gun).Concat(falls.Select(fall => fall.OwnGun)).OfType<string>().Distinct().Order())
        {
            var kills = falls.Where(fall => fall.Gun == gun).ToList();
            var deaths = falls.Count(fall => fall.OwnGun == gun && fall.Gun is not null);
            Console.WriteLine($"{gun,-16}{kills.Count,7}{deaths,8}{(float)kills.Count / Math.Max(deaths, 1),7:0.00}{Median(kills.Select(fall => fall.Distance)),8:0.0} m");
        }
    }

    /// <summary>How many points team 0 was ahead.</summary>
    private static int LeadAt(MatchReport match, int second) => match.Leads.Count == 0 ? 0 : match.Leads[Math.Clamp(second, 0, match.Leads.Count - 1)];

    private static float Median(IEnumerable<float> values)
    {
        var sorted = values.Order().ToList();
        return sorted.Count == 0 ? 0 : sorted[sorted.Count / 2];
    }
}
