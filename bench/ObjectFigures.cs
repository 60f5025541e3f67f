/*
 * Writes a small set of content files to a temporary folder and times what a world does with them:
 * reading a screen, copying it, stepping into a scene and searching it. The order of the steps in
 * Run matters, since the copies need the loaded screen and the searches need the scene entered
 * before them. Short actions are repeated and go through Median, while the two that happen once
 * share a stopwatch.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using Sixfold.Engine;
using Sixfold.Engine.Tests;

namespace Sixfold.Bench;

/// <summary>What a player would feel as a hitch: opening a screen, entering a scene, looking something up in a full one.</summary>
public sealed class ObjectFigures : IFigure
{
    /// <summary>
    /// A card is five objects: itself, icon, title, price and badge. So 100 cards make the 500 of a
    /// screen, and ten screens the 5,000 of the scene, leaving out the screens' own roots.
    /// </summary>
    private const int Cards = 100;

    public string Name => "objects";

    public IEnumerable<Measure> Run()
    {
        var cards = new StringBuilder();
        for (var i = 0; i < Cards; i++)
            cards.AppendLine(CultureInfo.InvariantCulture, $"<Use template=\"Card\" name=\"Card{i}\" Title.text=\"Card {i}\" rect=\"top-left 200 300 {i * 10} 0\"/>");
        using var folder = new TestFolder(
            ("Card.xml", """
            <Object name="Card" rect="center 200 300">
              <Image color="#202830"/><Button/>
              <Object name="Icon" rect="fill 10"><Image/></Object>
              <Object name="Title" rect="across-top 40"><Label text="Title"/></Object>
              <Object name="Price" rect="across-bottom 40"><Label text="100"/></Object>
              <Object name="Badge" rect="top-right 30 30" active="false"><Image/></Object>
            </Object>
            """),
            ("Screen.xml", $"<Object name=\"Screen\" rect=\"fill\">{cards}</Object>"),
            ("Scenes/Hall.xml", $"<Scene>{string.Concat(Enumerable.Repeat("<Use template=\"Screen\"/>", 10))}</Scene>"));
        // The first one also waits for the compiler, which belongs to the start of the program.
        using (var first = new World(new WorldOptions { ContentFolders = [folder.Root] }))
            first.Content.Load<SceneObject>("Screen")!.Copy();

        using var world = new World(new WorldOptions { ContentFolders = [folder.Root] });
        var clock = Stopwatch.StartNew();
        var screen = world.Content.Load<SceneObject>("Screen")!;
        yield return new Measure("objects: a screen of 500 objects read from its files", clock.Elapsed.TotalMilliseconds, 50, "ms");

        // Copying and destroying are both in the time; the step between two runs is not.
        yield return new Measure("objects: the same screen copied", Median(20, () => screen.Copy().Destroy(), () => world.Step(0.02f)), 5, "ms");

        world.LoadScene("Hall");
        clock.Restart();
        world.Step(0.02f);
        yield return new Measure("objects: a scene of 5,000 objects entered", clock.Elapsed.TotalMilliseconds, 100, "ms");

        yield return new Measure("objects: a type looked for in vain among 5,000", Median(50, () => world.Find<Camera>()), 1, "ms");
        var badges = world.FindAll<Image>(evenInactive: true);
        yield return new Measure($"objects: {badges.Count} images asked whether they are active", Median(50, () => badges.Count(b => b.IsActiveAndEnabled)), 0.5, "ms");
    }

    private static double Median(int times, Action work, Action? between = null)
    {
        var measured = new double[times];
        for (var i = 0; i < times; i++)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            measured[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            between?.Invoke();
        }
        Array.Sort(measured);
        // For an even count this is the later of the two middle values: of 20 runs, index 10, the
        // eleventh. It takes at least one run.
        return measured[times / 2];
    }

    /// <summary>
    /// The braces make this lambda an Action. A bare expression would also fit Func, which the
    /// compiler prefers, and the method would call itself without end.
    /// </summary>
    private static double Median(int times, Func<object?> work) => Median(times, () => { work(); });
}
