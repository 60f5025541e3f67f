using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Bench;

/// <summary>A screen full of interface at rest, and texts that change all the time. Needs a display; a virtual one serves.</summary>
public sealed class UiFigures : IFigure
{
    private const int Frames = 200;

    public string Name => "interface";

    public IEnumerable<Measure> Run()
    {
        // Small, as a processor that plays graphics card would drown everything else in a large one.
        using var window = new GameWindow(new WindowOptions { Title = "bench", Width = 640, Height = 360, IsHidden = true });
        using var world = new World(new WorldOptions { IsHeadless = false });
        var root = Canvas.Make("Screen");
        var grid = new SceneObject("Grid", root.Transform);
        ((RectTransform)grid.Transform).SetSize(new Vector2(1900, 1060));
        var layout = grid.Add<GridLayout>();
        (layout.CellSize, layout.Spacing) = (new Vector2(180, 88), new Vector2(8));
        string[] templates = ["Ui/Button", "Ui/PrimaryButton", "Ui/Toggle", "Ui/Slider", "Ui/Input", "Ui/IconButton"];
        for (var i = 0; grid.GetAllInChildren<Graphic>().Count < 500; i++)
            world.Content.Load<SceneObject>(templates[i % templates.Length])!.Copy(grid.Transform);
        for (var i = 0; i < Frames; i++)
            window.Step(world, 1 / 60f);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
            window.Step(world, 1 / 60f);
        yield return new Measure("interface: bytes a frame, 500 elements at rest", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames, 0, "B");
        yield return new Measure("interface: draw calls of the same frame", world.Module<CanvasModule>().BatchCount, 30, "calls");

        // The same question where it matters: in the arena, with the still interface out of the way.
        grid.SetActive(false);
        world.AddScene("Arena");
        var camera = new SceneObject("Eye").Add<Camera>();
        camera.Transform.Position = new Vector3(6, 2.2f, 17);
        camera.Transform.LookAt(new Vector3(0, 1, 0));
        var labels = new List<Label>();
        for (var i = 0; i < 50; i++)
        {
            var label = world.Content.Load<SceneObject>("Ui/Number")!.Copy(root.Transform).Get<Label>()!;
            label.Transform.Position = new Vector3(100 + i % 10 * 180, 100 + i / 10 * 200, 0);
            labels.Add(label);
        }
        Time(window, world, labels, 10);
        var (still, moving) = Time(window, world, labels, 80);
        yield return new Measure("interface: arena with 50 labels that change, against still", moving, still, "ms", 1.05);
    }

    /// <summary>
    /// Milliseconds of an undisturbed frame with the same texts and with new ones. They take turns, so that other work on the
    /// machine meets both alike.
    /// </summary>
    private static (double Still, double Moving) Time(GameWindow window, World world, List<Label> changing, int rounds)
    {
        var times = new[] { new List<double>(), new List<double>() };
        for (var i = 0; i < 2 * rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var l = 0; l < changing.Count && i % 2 == 1; l++)
                changing[l].Text = (i * 7919 + l * 104729).ToString("N0", CultureInfo.InvariantCulture);
            window.Step(world, 1 / 60f);
            times[i % 2].Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        foreach (var list in times)
            list.Sort();
        return (times[0][rounds / 4], times[1][rounds / 4]);
    }
}
