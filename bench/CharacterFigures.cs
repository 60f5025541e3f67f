/*
 * Fills an offline room with pooled characters made of many `BusyPart`s and measures what a frame
 * of them costs. `Run` writes a tiny scene, a pool and the character into a test folder, starts
 * the app on it, creates the characters over the network layer and lets them settle before it
 * measures. `BusyPart.Calls` is a static count, so the difference before and after is what
 * matters, not its value.
 */
using System.Diagnostics;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Engine.Tests;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Bench;

/// <summary>A match's characters in use: pooled components, copied movement and named events allocate nothing a frame.</summary>
public sealed class CharacterFigures : IFigure
{
    private const int Characters = 12;
    private const int Parts = 20;

    public string Name => "characters";

    public IEnumerable<Measure> Run()
    {
        using var folder = new TestFolder(
            ("Scenes/Order.txt", "First"),
            ("Scenes/First.xml", "<Scene/>"),
            ("Characters/PhotonPool.xml", "<Object><PhotonPool><pools><SimplePool id='Characters/Busy'/></pools></PhotonPool></Object>"),
            ("Characters/Busy.xml", "<Object><PhotonView/><PoolableObjectAddon/><NetworkMovement/>"
                + string.Concat(Enumerable.Repeat("<BusyPart is_pool_execute='true'/>", Parts)) + "</Object>"));
        // The test folder comes before the game's own folders, which still supply all that it
        // lacks.
        using var world = new World(new WorldOptions { ContentFolders = [folder.Root, .. ContentFolder.FindAll()] });
        App.Initialize();
        // Offline mode is set before the room is created, so no server is needed.
        Network.Client.OfflineMode = true;
        Network.Client.CreateRoom(new RoomOptions());
        Step(world, 20);
        Network.Client.IsMessageQueueRunning = true;
        for (var i = 0; i < Characters; i++)
            Network.Create("Characters/Busy", new Vector3(i, 0, 0), Quaternion.Identity);
        // Over three seconds go by unmeasured, so that filling the pools and registering events
        // doesn't count.
        Step(world, 200);

        const int frames = 600;
        var clock = Stopwatch.StartNew();
        var before = GC.GetAllocatedBytesForCurrentThread();
        var calls = BusyPart.Calls;
        Step(world, frames);
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
        // Expects 12 x 20 x 2 = 480 calls a frame. Without this check, parts that never ran would
        // pass the next measure with 0 bytes.
        yield return new Measure("characters: hooks and events a frame", (BusyPart.Calls - calls) / (double)frames, Characters * Parts * 2, "", 1, IsMoreBetter: true);
        // Divided as a fraction, so even a single allocation in 600 frames shows and breaks the
        // bound of 0.
        yield return new Measure($"characters: bytes a frame, {Characters} of {Parts} parts", bytes, 0, "B");
        yield return new Measure("characters: the same frame's time", clock.Elapsed.TotalMilliseconds / frames, 1, "ms");
    }

    private static void Step(World world, int frames)
    {
        for (var i = 0; i < frames; i++)
            world.Step(1 / 60f);
    }
}
