using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

/// <summary>The whole app in a headless world, with an empty first scene and content that the test writes.</summary>
public sealed class GameWorld : IDisposable
{
    private const string Preloader = """
        <Scene><Object name="Settings"><SettingsContainer allSettings="Settings/GameSettings Settings/IapProductsSettings Settings/OffersSettings Settings/GrindSettings"/></Object></Scene>
        """;

    private readonly TestFolder content;
    private readonly TestLog log = new();

    public GameWorld(params (string Path, string Text)[] files)
    {
        content = new TestFolder([("Scenes/Order.txt", "Preloader\n"), ("Scenes/Preloader.xml", Preloader), .. files]);
        World = new World(new WorldOptions { ContentFolders = [content.Root, .. ContentFolder.FindAll()], ClockStart = LateClock.Start });
        World.LoadScene(0);
        App.Initialize(boots: false);
    }

    public World World { get; }

    public IReadOnlyList<string> Errors => log.Errors;

    /// <summary>Steps until all services run.</summary>
    public GameWorld Start()
    {
        for (var i = 0; i < 100 && !App.IsRunning; i++)
            World.Step(0.02f);
        return this;
    }

    public void Frames(int count, float seconds = 0.02f) => World.Frames(count, seconds);

    public void Dispose()
    {
        World.Dispose();
        log.Dispose();
        content.Dispose();
    }
}
