using Sixfold.Game.Data;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>Tests of players at a real server, each device with a folder of its own.</summary>
public abstract class ServedTests : IAsyncLifetime
{
    private readonly TestFolder devices = new();
    private int deviceCount;

    protected TestServer Server { get; } = new();

    public Task InitializeAsync() => Server.InitializeAsync();

    public async Task DisposeAsync()
    {
        await Server.DisposeAsync();
        devices.Dispose();
    }

    protected static void SetOwnData(PlayerGame game, string key, string value) =>
        Assert.True(game.Ask<BackendResult<Done>>(done => game.World.Module<PlayerBackend>().Client.SetUserData(key, value, false, done)).IsSuccess);

    /// <summary>The device keeps its identity, but not the profile.</summary>
    protected static void Lose(string folder)
    {
        foreach (var file in Directory.GetFiles(folder, "user.*"))
            File.Delete(file);
    }

    protected string NewFolder() => Directory.CreateDirectory(Path.Combine(devices.Root, $"{++deviceCount}")).FullName;

    protected PlayerGame Play(string folder) => new(folder, Server.Server.BackendAddress);
}
