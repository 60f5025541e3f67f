using System.Numerics;
using System.Runtime.InteropServices;
using Sixfold.Engine;

namespace Sixfold.Bench;

/// <summary>
/// Drawing the arena with 12 moving people: against a plain loop over the same meshes, without garbage, and fast enough at the
/// lowest options for machines without a graphics card. Needs a display; a virtual one serves.
/// </summary>
public sealed class PictureFigures : IFigure
{
    private const int Frames = 120;

    public string Name => "picture";

    public IEnumerable<Measure> Run()
    {
        using var window = new GameWindow(new WindowOptions { Title = "bench", IsHidden = true });
        using var world = new World(new WorldOptions { IsHeadless = false });
        if (world.Content.Load<SceneObject>("Scenes/Arena") is { } arena)
            arena.Copy();
        else
            world.LoadScene("Arena");
        window.Step(world, 1 / 60f);
        var walker = world.Content.Load<SceneObject>("Bench/Walker")!;
        for (var i = 0; i < 12; i++)
            walker.Copy(new Vector3(i % 4 * 1.6f - 2, 0, 4 - i / 4 * 3), Quaternion.Identity).Get<Animator>()!.SetFloat("Ahead", i % 3 * 0.5f);
        foreach (var other in world.FindAll<Camera>())
            other.Owner.SetActive(false);
        var camera = new SceneObject("Eye").Add<Camera>();
        camera.Owner.Add<CameraEffects>();
        Look(camera);
        var picture = world.Module<RenderModule>();

        Step(window, world, Frames);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Step(window, world, Frames);
        yield return new Measure("picture: bytes a frame, 12 moving people", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames, 0, "B");

        // Effects and shadows are ours alone, so the comparison leaves them out.
        (picture.Options.ShaderDetail, picture.Options.EffectDetail) = (Detail.Lowest, Detail.Lowest);
        var plain = new PictureBaseline(world, camera);
        foreach (var animator in world.FindAll<Animator>())
            animator.Enabled = false;
        Step(window, world, 10);
        var ours = ProcessorTime(() => Step(window, world, Frames));
        camera.Enabled = false;
        Step(window, world, 10);
        var empty = ProcessorTime(() => Step(window, world, Frames));
        plain.Draw(10);
        var theirs = ProcessorTime(() => plain.Draw(Frames));
        var nothing = ProcessorTime(() => plain.DrawNothing(Frames));
        yield return new Measure("picture: processor time against plain drawing", (ours - empty) / Frames, (theirs - nothing) / Frames, "ms", 1.5);
        camera.Enabled = true;
        foreach (var animator in world.FindAll<Animator>())
            animator.Enabled = true;

        camera.Transform.SetPlace(new Vector3(0, 200, 0), Angles.ToRotation(new Vector3(90, 0, 0)));
        Step(window, world, 2);
        yield return new Measure("picture: draw calls with nothing in view", picture.DrawCalls, 0, "calls");
        Look(camera);

        (picture.Options.HasLiveLight, picture.Options.RenderScale, picture.Options.ModelDetail) = (false, 0.5f, Detail.Lowest);
        yield return new Measure("picture: lowest options at 1280 x 720", Rate(window, world), 20, "frames/s", 1, IsMoreBetter: true);
        (picture.Options.HasLiveLight, picture.Options.RenderScale, picture.Options.ModelDetail) = (true, 1, Detail.High);
        (picture.Options.ShaderDetail, picture.Options.EffectDetail) = (Detail.High, Detail.High);
        yield return new Measure("picture: highest options at 1280 x 720", Rate(window, world), 20, "frames/s", null, IsMoreBetter: true);
    }

    private static void Look(Camera camera)
    {
        camera.Transform.Position = new Vector3(6, 2.2f, 17);
        camera.Transform.LookAt(new Vector3(0, 1, 0));
    }

    private static void Step(GameWindow window, World world, int frames)
    {
        for (var i = 0; i < frames; i++)
            window.Step(world, 1 / 60f);
    }

    private static double Rate(GameWindow window, World world)
    {
        Step(window, world, 10);
        var clock = System.Diagnostics.Stopwatch.StartNew();
        Step(window, world, Frames);
        return Frames / clock.Elapsed.TotalSeconds;
    }

    /// <summary>Milliseconds that this thread itself computed, without those a software renderer paints in.</summary>
    private static double ProcessorTime(Action action)
    {
        var before = Now();
        action();
        return Now() - before;

        static double Now()
        {
            if (!OperatingSystem.IsLinux())
                return System.Diagnostics.Stopwatch.GetTimestamp() * 1000.0 / System.Diagnostics.Stopwatch.Frequency;
            const int ThreadClock = 3;
            _ = clock_gettime(ThreadClock, out var time);
            return time.Seconds * 1000.0 + time.Nanoseconds / 1e6;
        }
    }

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out ClockTime time);

    private struct ClockTime
    {
        public long Seconds;
        public long Nanoseconds;
    }
}
