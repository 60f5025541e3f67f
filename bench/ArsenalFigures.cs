/*
 * Writes one list of orders for the played program, runs it once and turns the answers into
 * measures. `Run` builds the list through the local `Add`, which gives back the index of the first
 * order added. Orders, times and answers share that numbering, so an order put between a click and
 * its pace shifts the offsets that are read at the end.
 */
using System.Globalization;
using Sixfold.Engine.Tests;

namespace Sixfold.Bench;

/// <summary>
/// How the arsenal feels as a player without a graphics card begins, at the lowest options: how soon its cards are there, how evenly it moves, and what it
/// leaves behind.
/// </summary>
public sealed class ArsenalFigures : IFigure
{
    private const double MostForFirstCard = 300, MostMiddle = 33, MostLongest = 100, MostLeftBehind = 10;
    private const int Changes = 50;

    private static readonly (string Tab, string First)[] Classes = [("MachineGuns", "Swift"), ("Shotguns", "Magpie"), ("SniperRifles", "Merlin"), ("Pistols", "Finch"), ("AssaultRifles", "Kestrel")];

    public string Name => "arsenal";

    public IEnumerable<Measure> Run()
    {
        using var folder = new TestFolder();
        PlayedProgram.SkipLessons(folder.Root);
        List<string> orders = ["wait LoadingLogo", "gone LoadingLogo 60", "wait Play 20", "sleep 2", "pace"];
        var open = Add("click ArsenalTab", "wait Kestrel/Press", "sleep 1.5", "pace");
        var change = Add("click MachineGuns", "wait Swift/Press", "sleep 1", "pace");
        var scroll = Add("turn -1 Swift", "turn -1 List", "turn -1 List", "turn -1 List", "turn 1 List", "turn 1 List", "turn 1 List", "pace");
        // Each class once, so that its pictures are there.
        foreach (var (tab, first) in Classes)
            Add($"click {tab}", $"wait {first}/Press", "sleep 0.4");
        var before = Add("memory");
        // Fifty changes are ten rounds of the five classes. The round before ended on
        // AssaultRifles, so the first click on MachineGuns is a change too.
        for (var i = 0; i < Changes; i++)
            Add($"click {Classes[i % Classes.Length].Tab}", $"wait {Classes[i % Classes.Length].First}/Press");
        // `Add` gives the index of the sleep, so one more is that of the memory order.
        var after = Add("sleep 0.5", "memory") + 1;
        var (_, answered, answers) = PlayedProgram.Run(folder.Root, [.. orders], "--size", "1280x720");

        yield return new Measure("arsenal: from the menu to its first card", Milliseconds(open), MostForFirstCard, "ms");
        yield return new Measure("arsenal: from a class to its first card", Milliseconds(change), MostForFirstCard, "ms");
        // The offset leads from a part's first order to its pace: a click, a wait and a sleep
        // stand before it at +3, seven turns at +7.
        foreach (var (what, pace) in ((string, int)[])[("opens", open + 3), ("changes its class", change + 3), ("scrolls", scroll + 7)])
        {
            yield return new Measure($"arsenal: a frame while it {what}", Number(answers[pace], 1), MostMiddle, "ms");
            yield return new Measure($"arsenal: longest frame while it {what}", Number(answers[pace], 2), MostLongest, "ms");
        }
        yield return new Measure($"arsenal: left behind by {Changes} changes of class", Math.Max(0, Number(answers[after], 1) - Number(answers[before], 1)), MostLeftBehind, "MB");

        // The list starts with five orders; adding the four that open the arsenal gives 9 - 4 = 5,
        // the index of the click.
        int Add(params string[] more)
        {
            orders.AddRange(more);
            return orders.Count - more.Length;
        }

        // Needs the wait to stand right behind its click. Times are in seconds: 12.25 after 12
        // gives 250 ms.
        double Milliseconds(int click) => (answered[click + 1] - answered[click]) * 1000;
    }

    private static double Number(string answer, int word) => double.Parse(answer.Split(' ')[word], CultureInfo.InvariantCulture);
}
