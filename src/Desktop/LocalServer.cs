using System.Net.Sockets;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;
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

    public static async Task<LocalServer> FindOrStart(int port, string dataFolder)
    {
        if (!await IsListening(port))
        {
            try
            {
                var server = await Start(port, dataFolder);
                return new LocalServer(server, server.Address);
            }
            catch (Exception error)
            {
                // A second game may have started its server in the same moment. Otherwise the boot tells the player that none answers.
                if (!await IsListening(port))
                    Log.Exception(error, "starting the server inside the game");
            }
        }
        return new LocalServer(null, new ServerAddress("127.0.0.1", port));
    }

    public void Dispose()
    {
        if (own is not null)
            Task.Run(async () => await own.DisposeAsync()).Wait(TimeSpan.FromSeconds(10));
    }

    private static async Task<GameServer> Start(int port, string dataFolder)
    {
        var options = new GameServerOptions { DataFolder = dataFolder, Port = port, Log = static line => Log.Info("[Server] " + line) };
        try
        {
            return await GameServer.Start(options);
        }
        catch (Exception error) when (error is CryptographicException or SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB })
        {
            // The devices of its players have their profiles, and bring them along at the next login.
            Log.Error($"The data of the server inside the game is damaged ({error.Message}). It is kept aside, and the server begins anew.");
            var aside = dataFolder + ".damaged";
            if (Directory.Exists(aside))
                Directory.Delete(aside, recursive: true);
            Directory.Move(dataFolder, aside);
            return await GameServer.Start(options);
        }
    }

    private static async Task<bool> IsListening(int port)
    {
        try
        {
            using var probe = new TcpClient();
            using var patience = new CancellationTokenSource(500);
            await probe.ConnectAsync("127.0.0.1", port, patience.Token);
            return true;
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException)
        {
            return false;
        }
    }
}
