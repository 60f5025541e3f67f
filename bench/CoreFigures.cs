/*
 * Steps a world of 1,000 turning components and 100 endless routines and measures the time and the
 * bytes of a frame. It has no content folders, so the engine's core is measured without the game.
 */
using System.Collections;
using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Bench;

/// <summary>A frame of components and waiting routines allocates nothing once it runs.</summary>
public sealed class CoreFigures : IFigure
{
    public string Name => "core";

    public IEnumerable<Measure> Run()
    {
        using var world = new World(new WorldOptions { ContentFolders = [] });
        for (var i = 0; i < 1000; i++)
            new SceneObject("Turner").Add<Turner>();
        for (var i = 0; i < 100; i++)
            world.StartRoutine(Tick(i));
        // Warms up for 3.3 seconds. The longest wait is 0.6 s, so all routines have gone round
        // several times before counting starts.
        for (var i = 0; i < 200; i++)
            world.Step(1 / 60f);

        const int frames = 600;
        var clock = System.Diagnostics.Stopwatch.StartNew();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++)
            world.Step(1 / 60f);
        var time = clock.Elapsed.TotalMilliseconds / frames;
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
        yield return new Measure("core: bytes a frame, 1,000 components and 100 routines", bytes, 0, "B");
        yield return new Measure("core: the same frame's time", time, 1, "ms");
    }

    /// <summary>
    /// An even number waits for the next frame, an odd one for 0 to 0.6 s: 1 gives 0.1 s, 13 gives
    /// 0.6 s and 7 gives 0. Both ways of waiting are thus in use at once.
    /// </summary>
    private static IEnumerator Tick(int i)
    {
        while (true)
            yield return i % 2 == 0 ? null : Wait.Seconds(0.1f * (i % 7));
    }

    private sealed class Turner : Component
    {
        protected override void OnFrame() => Transform.Rotate(Vector3.UnitY, 90 * Time.Delta);
    }
}
