using System.Globalization;
using Sixfold.Bench;
using Sixfold.Shot;

// Prints a line a figure: name, ours, baseline or bound, ratio. Ends with 0 only when every bound holds.
// An argument runs only the figures whose name contains it.
if (VirtualScreen.IsNeeded)
    return VirtualScreen.RunAgain(args, 1920, 1080);

if (args is [OnlineRelayProcess.Order, var relay])
{
    OnlineRelayProcess.Serve(relay);
    return 0;
}

var wanted = args.Length > 0 ? args[0] : "";
var figures = typeof(IFigure).Assembly.GetTypes()
    .Where(t => t is { IsAbstract: false, IsInterface: false } && typeof(IFigure).IsAssignableFrom(t))
    .Select(t => (IFigure)Activator.CreateInstance(t)!)
    .Where(f => f.Name.Contains(wanted, StringComparison.OrdinalIgnoreCase))
    .OrderBy(f => f.Name, StringComparer.Ordinal)
    .ToList();
if (figures.Count == 0)
{
    Console.Error.WriteLine($"There is no figure named \"{wanted}\".");
    return 2;
}

var allHold = true;
foreach (var figure in figures)
{
    foreach (var measure in figure.Run())
    {
        allHold &= measure.Holds;
        var line = string.Create(CultureInfo.InvariantCulture,
            $"{measure.Name,-58} {measure.Ours,12:0.###} {measure.Unit,-8} {measure.Baseline,12:0.###} {measure.Ratio,8:0.00}x  {(measure.MostRatio is null ? "" : measure.Holds ? "holds" : "BROKEN")}");
        Console.WriteLine(line);
    }
}
return allHold ? 0 : 1;
