using Sixfold.Engine.Tests;
using Sixfold.Server;

namespace Sixfold.Bench;

/// <summary>A server with nobody on it yet, for as long as something is measured there.</summary>
internal sealed class MeasuredServer : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly GameServer server;

    public MeasuredServer()
    {
        server = GameServer.Start(new GameServerOptions { DataFolder = folder.Root, Port = 0 }).GetAwaiter().GetResult();
        Key = File.ReadAllBytes(Path.Combine(folder.Root, "server.key"));
    }

    public int Port => server.Address.Port;

    /// <summary>Signs tokens that it takes for its own, so that players need no login.</summary>
    public byte[] Key { get; }

    public void Dispose()
    {
        server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        folder.Dispose();
    }
}
