using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Online.Wire;
using Sixfold.Rehearsal;

namespace Sixfold.Bench;

/// <summary>What it costs a match that the game notes what happens: events, log, errors, and the master's answer about them.</summary>
public sealed class ToolFigures : IFigure
{
    private const int Frames = 6000, Lines = 20_000;
    private const double MostHeld = 2, MostAnswer = 16 * 1024;

    public string Name => "tools";

    public IEnumerable<Measure> Run()
    {
        yield return new Measure("tools: bytes a frame of all services with open ears", Rest(), 0, "B");

        using var game = new RehearsalWorld("Farm", seed: 1);
        for (var i = 0; i < 300; i++)
            game.Step();
        var before = GC.GetTotalMemory(forceFullCollection: true);
        for (var i = 0; i < Lines; i++)
        {
            Log.Info($"line {i} {new string('.', i % 200)}");
            if (i % 10 == 0)
                Log.Exception(new InvalidOperationException($"trouble {i} {new string('ä', 3000)}"), "the measurement");
        }
        game.Errors.Clear();
        game.Errors.TrimExcess();
        yield return new Measure($"tools: held after {Lines:N0} lines", (GC.GetTotalMemory(forceFullCollection: true) - before) / 1e6, MostHeld, "MB");

        var answer = new WireWriter().Begin(0).Values(GameplayDebugService.GetMasterStateInfo().Serialize());
        yield return new Measure("tools: the master's answer after that", answer.Length, MostAnswer, "B");
    }

    private static long Rest()
    {
        using var world = new World(new WorldOptions { ContentFolders = ContentFolder.FindAll() });
        App.InitializeAlone();
        while (!App.IsRunning)
            world.Step(1 / 60f);
        GameplayDebugService.StartHookAllException();
        for (var i = 0; i < 600; i++)
            world.Step(1 / 60f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
            world.Step(1 / 60f);
        return (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;
    }
}
