/*
 * Ties a folder, a log and a world together for one test. The log listens before the constructor's
 * body runs, so it also hears what goes wrong while the world is made.
 */
namespace Sixfold.Engine.Tests;

/// <summary>A headless world with content of its own, written by the test.</summary>
public sealed class TestWorld : IDisposable
{
    private readonly TestFolder content;
    private readonly TestLog log = new();

    public TestWorld(params (string Path, string Text)[] files)
    {
        content = new TestFolder(files);
        World = new World(new WorldOptions { ContentFolders = [content.Root], ClockStart = LateClock.Start });
    }

    public World World { get; }

    /// <inheritdoc cref="TestLog"/>
    public IReadOnlyList<string> Errors => log.Errors;

    public void Frames(int count, float seconds = 0.02f)
    {
        for (var i = 0; i < count; i++)
            World.Step(seconds);
    }

    public void Dispose()
    {
        // The world goes first, while the log still listens and its content folder still exists.
        World.Dispose();
        log.Dispose();
        content.Dispose();
    }
}
