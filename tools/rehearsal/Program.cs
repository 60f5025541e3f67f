using System.Globalization;
using Sixfold.Rehearsal;

// Plays matches on a level and prints what happened; see tools/rehearse.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is ["duel", ..])
{
    foreach (var (reaction, error) in ((float, float)[])[(0.4f, 3), (0.2f, 1)])
    {
        var result = Duel.Fight(args.Length > 1 ? int.Parse(args[1]) : 100, reaction, error);
        Console.WriteLine($"A player who takes {reaction} s and aims {error} degrees off wins {result.Wins}, loses {result.Losses}; {result.Seconds:0.0} s each");
    }
    return 0;
}
if (args is ["film", var level, var picture, ..])
    return Film.Shoot(args, level, picture, args.Length > 3 ? float.Parse(args[3]) : 20);
if (args is ["listen", var stage, var sound, ..])
{
    Listening.Record(stage, sound, args.Length > 3 ? float.Parse(args[3]) : 60, args.Contains("zombies"));
    return 0;
}
if (args is ["balance", ..])
{
    var levels = args.Skip(3).DefaultIfEmpty("Farm").ToList();
    Balance.Print(levels, args.Length > 1 ? int.Parse(args[1]) : 10, args.Length > 2 ? int.Parse(args[2]) : 1);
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
