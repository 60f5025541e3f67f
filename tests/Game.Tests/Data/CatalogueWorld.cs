using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Data;

/// <summary>A headless world with the real content and a data folder of its own.</summary>
public sealed class CatalogueWorld : IDisposable
{
    private readonly TestFolder data = new();
    private readonly TestLog log = new();

    public CatalogueWorld(bool loadsCatalogue = true)
    {
        World = new World(new WorldOptions { DataFolder = Folder });
        WriteableDBRecord.ActiveSceneName = static () => SceneIds.Lobby;
        if (loadsCatalogue)
            Load();
    }

    public string Folder => data.Root;

    public World World { get; }

    public IReadOnlyList<string> Errors => log.Errors;

    public void Load()
    {
        DBManager.Init(null, false).MoveNext();
        Assert.True(DBManager.WasInited, string.Join('\n', Errors));
    }

    public void Dispose()
    {
        World.Dispose();
        log.Dispose();
        data.Dispose();
    }
}
