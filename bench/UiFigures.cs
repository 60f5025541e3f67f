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
        Time(window, world, null);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
            window.Step(world, 1 / 60f);
        yield return new Measure("interface: bytes a frame, 500 elements at rest", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames, 0, "B");
        yield return new Measure("interface: draw calls of the same frame", world.Module<CanvasModule>().BatchCount, 30, "calls");

        var labels = new List<Label>();
        for (var i = 0; i < 50; i++)
        {
            var label = world.Content.Load<SceneObject>("Ui/Number")!.Copy(root.Transform).Get<Label>()!;
            label.Transform.Position = new Vector3(100 + i % 10 * 180, 100 + i / 10 * 200, 0);
            labels.Add(label);
        }
        Time(window, world, labels);
        var (still, moving) = (double.MaxValue, double.MaxValue);
        for (var round = 0; round < 5; round++)
        {
            still = Math.Min(still, Time(window, world, null));
            moving = Math.Min(moving, Time(window, world, labels));
        }
        // A twentieth of a frame at 60 a second is nothing anyone sees.
        yield return new Measure("interface: more time for 50 labels that change every frame", Math.Max(0, moving - still), 1000 / 60.0 / 20, "ms");
    }

    /// <summary>Milliseconds of processor a frame, whatever else the machine does.</summary>
    private static double Time(GameWindow window, World world, List<Label>? changing)
    {
        var before = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < Frames; i++)
        {
            for (var l = 0; l < changing?.Count; l++)
                changing[l].Text = (i * 7919 + l * 104729).ToString("N0", CultureInfo.InvariantCulture);
            window.Step(world, 1 / 60f);
        }
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / Frames;
    }
}
