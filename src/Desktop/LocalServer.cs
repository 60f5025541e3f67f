using System.Net.Sockets;
using Sixfold.Engine;
using Sixfold.Online;
using Sixfold.Server;

namespace Sixfold.Desktop;

/// <summary>The server on this machine: the one that runs already, or one inside this program.</summary>
internal sealed class LocalServer : IDisposable
{
    private readonly GameServer? own;

    private LocalServer(GameServer? own, ServerAddress address) => (this.own, Address) = (own, address);

    public ServerAddress Address { get; }

    public static LocalServer FindOrStart(int port, string dataFolder)
    {
        var address = new ServerAddress("127.0.0.1", port);
        if (IsListening(port))
            return new LocalServer(null, address);
        try
        {
            // Away from this thread, whose world would otherwise wait for itself.
            var server = Task.Run(() => GameServer.Start(new GameServerOptions
            {
                DataFolder = dataFolder,
                Port = port,
                Log = line => Log.Info("[Server] " + line),
            })).GetAwaiter().GetResult();
            return new LocalServer(server, server.Address);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or SocketException)
        {
            // The boot tells the player that no server answers.
            Log.Error($"The server inside the game can't start: {error.Message}");
            return new LocalServer(null, address);
        }
    }

    public void Dispose()
    {
        if (own is not null)
            Task.Run(async () => await own.DisposeAsync()).Wait(TimeSpan.FromSeconds(10));
    }

    private static bool IsListening(int port)
    {
        try
        {
            using var probe = new TcpClient();
            return probe.ConnectAsync("127.0.0.1", port).Wait(500);
        }
        catch (AggregateException)
        {
            return false;
        }
    }
}
