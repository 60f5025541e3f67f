using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

/// <summary>The whole app in a headless world, with an empty first scene and content that the test writes.</summary>
public sealed class GameWorld : IDisposable
{
    private const string Preloader = """
        <Scene><Object name="Settings"><SettingsContainer allSettings="Settings/GameSettings Settings/IapProductsSettings"/></Object></Scene>
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("sixfold").FullName;
    private readonly IDisposable listener;

    public GameWorld(params (string Path, string Text)[] files)
    {
        // Without a loader the app stays where all services run.
        var all = new[] { ("Scenes/Order.txt", "Preloader\n"), ("Scenes/Preloader.xml", Preloader), ("GameLoader.xml", "<Object name=\"GameLoader\"/>") }.Concat(files);
        foreach (var (path, text) in all)
        {
            var full = Path.Combine(folder, path);
            Directory.CreateDirectory(Path.GetDirectoryName(full)!);
            File.WriteAllText(full, text);
        }
        listener = Log.Listen(Lines.Add);
        World = new World(new WorldOptions { ContentFolders = [folder, .. ContentFolder.FindAll()] });
        App.Initialize();
    }

    public World World { get; }

    public List<LogEntry> Lines { get; } = [];

    /// <summary>Steps until all services run.</summary>
    public GameWorld Start()
    {
        for (var i = 0; i < 100 && !Lines.Exists(l => l.Text == "Failed to find GameLoader"); i++)
            World.Step(0.02f);
        return this;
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
