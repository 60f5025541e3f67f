using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Data;

/// <summary>A headless world with the real content and a data folder of its own.</summary>
public sealed class CatalogueWorld : IDisposable
{
    private readonly IDisposable listener;

    public CatalogueWorld(bool loadsCatalogue = true)
    {
        listener = Log.Listen(entry =>
        {
            if (entry.Level == LogLevel.Error)
                Errors.Add(entry.Text);
        });
        World = new World(new WorldOptions { DataFolder = Folder });
        if (loadsCatalogue)
            Load();
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("sixfold").FullName;

    public World World { get; }

    public List<string> Errors { get; } = [];

    public void Load()
    {
        DBManager.Init(null, false).MoveNext();
        Assert.True(DBManager.WasInited, string.Join('\n', Errors));
    }

    public void Dispose()
    {
        UserDBManager.Shutdown();
        World.Dispose();
        listener.Dispose();
        Directory.Delete(Folder, true);
    }
}
