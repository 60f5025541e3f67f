using Sixfold.Engine;

namespace Sixfold.Engine.Tests;

/// <summary>A headless world with content of its own, written by the test.</summary>
public sealed class TestWorld : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("sixfold").FullName;
    private readonly List<string> errors = [];
    private readonly IDisposable listener;

    public TestWorld(params (string Path, string Text)[] files)
    {
        foreach (var (path, text) in files)
        {
            var full = System.IO.Path.Combine(folder, path);
            Directory.CreateDirectory(System.IO.Path.GetDirectoryName(full)!);
            File.WriteAllText(full, text);
        }
        listener = Log.Listen(entry =>
        {
            if (entry.Level == LogLevel.Error)
                lock (errors)
                    errors.Add(entry.Text);
        });
        World = new World(new WorldOptions { ContentFolders = [folder] });
    }

    public World World { get; }

    /// <summary>Errors of every test that runs at the time: look for your own words.</summary>
    public IReadOnlyList<string> Errors
    {
        get
        {
            lock (errors)
                return [.. errors];
        }
    }

    public void Frames(int count, float seconds = 0.02f)
    {
        for (var i = 0; i < count; i++)
            World.Step(seconds);
    }

    public void Dispose()
    {
        World.Dispose();
        listener.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
