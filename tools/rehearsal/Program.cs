using System.Globalization;
using Sixfold.Rehearsal;

// Plays matches on a level and prints what happened; see tools/rehearse.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is ["duel", ..])
{
    foreach (var skill in (Skill[])[new(0.7f, 6), new(0.4f, 3), new(0.2f, 1)])
    {
        var result = Duel.Fight(args.Length > 1 ? int.Parse(args[1]) : 100, skill);
        Console.WriteLine($"{skill} wins {result.Wins}, loses {result.Losses}; {result.Seconds:0.0} s each");
    }
    return 0;
}
if (args is ["film", var level, var picture, ..])
{
    var numbers = args.Skip(3).TakeWhile(static arg => arg != "zombies").Select(float.Parse).ToList();
    return Film.Shoot(args, level, picture, numbers.ElementAtOrDefault(0) is > 0 and var seconds ? seconds : 20, (int)numbers.ElementAtOrDefault(1), (int)numbers.ElementAtOrDefault(2));
}
if (args is ["zombies", ..])
{
    Waves.Print(args.Length > 1 ? int.Parse(args[1]) : 5, new Skill(args.Length > 2 ? float.Parse(args[2]) : 0.4f, args.Length > 3 ? float.Parse(args[3]) : 3));
    return 0;
}
if (args is ["listen", var stage, var sound, ..])
{
    Listening.Record(stage, sound, args.Length > 3 ? float.Parse(args[3]) : 60, args.Contains("zombies"));
    return 0;
}
if (args is ["balance" or "player", ..])
{
    var isPlayer = args[0] == "player";
    var skill = isPlayer ? new Skill(float.Parse(args[3]), float.Parse(args[4])) : null;
    var levels = args.Skip(isPlayer ? 5 : 3).DefaultIfEmpty("Farm").ToList();
    new Balance(levels, args.Length > 1 ? int.Parse(args[1]) : 10, args.Length > 2 ? int.Parse(args[2]) : 1, skill).Print();
    return 0;
}
var scene = args.Length > 0 ? args[0] : "Farm";
var matches = args.Length > 1 ? int.Parse(args[1]) : 5;
var reports = new List<MatchReport>();
foreach (var report in Rehearsal.Play(scene, matches))
{
    reports.Add(report);
    Console.WriteLine($"{report.Points[0],3} : {report.Points[1],-3} {report.Hits.Count,5} hits {report.Falls.Count,4} deaths {report.Duration,6:0.0} s");
    foreach (var fault in report.Faults)
        Console.WriteLine($"    {fault.Kind} {fault.Who} at {fault.Place.X:0.0} {fault.Place.Y:0.0} {fault.Place.Z:0.0} after {fault.Time:0} s, {fault.Task}");
    foreach (var error in report.Errors.GroupBy(e => e).Take(12))
        Console.WriteLine($"    {error.Count()} x {error.Key}");
}
foreach (var name in reports.SelectMany(r => r.Zones.Keys).Distinct())
    Console.WriteLine($"{name,-16} {reports.Sum(r => r.Zones.GetValueOrDefault(name).Hits),5} hits near it");
if (args.Length > 2)
    MapPicture.Save(reports, args[2]);
return 0;
