using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;
using Sixfold.Online;
using Sixfold.Server;

namespace Sixfold.Desktop;

/// <summary>
/// The server on this machine: one that runs already, or one inside this program. When the game that has the server ends, another game that
/// played there starts one in its place.
/// </summary>
internal sealed class LocalServer : IDisposable
{
    private static readonly TimeSpan LookInterval = TimeSpan.FromSeconds(1);

    /// <summary>A server that runs by itself may be restarted by its owner, and needs the port free for this long.</summary>
    private static readonly TimeSpan RestartTime = TimeSpan.FromSeconds(30);

    private readonly int port;
    private readonly string dataFolder;
    private readonly ServerMark mark;
    private readonly CancellationTokenSource ending = new();
    private readonly Task starting;
    private Task watching = Task.CompletedTask;
    private GameServer? own;

    /// <summary>Looks for one or starts it, in the background.</summary>
    public LocalServer(int port, string dataFolder)
    {
        // An older or newer game may stay open in the session of another user, where this one can't close it.
        while (port < IPEndPoint.MaxPort && new ServerMark(port).IsOfOtherVersion)
            port++;
        (this.port, this.dataFolder, mark) = (port, dataFolder, new ServerMark(port));
        starting = Task.Run(FindOrStart);
    }

    public ServerAddress Address => new("127.0.0.1", port);

    /// <summary>This program is older than the one that used the folder last, and can't have a server there.</summary>
    public bool IsDataNewer { get; private set; }

    /// <summary>Until it answers, or can't.</summary>
    public void Wait() => starting.Wait();

    public void Dispose()
    {
        ending.Cancel();
        Task.Run(async () =>
        {
            await starting;
            await watching;
            if (own is not null)
                await own.DisposeAsync();
        }).Wait(TimeSpan.FromSeconds(10));
        mark.Dispose();
    }

    private async Task FindOrStart()
    {
        if (!await IsListening())
        {
            await Start();
            // What refused it may be gone in a moment, and the player is told only once.
            if (own is null && !IsDataNewer && !await IsListening())
            {
                await Task.Delay(LookInterval, ending.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
                await Start();
            }
        }
        watching = Task.Run(Watch);
    }

    private async Task Watch()
    {
        var isInGame = mark.IsSet;
        var absence = TimeSpan.Zero;
        while (own is null)
        {
            await Task.Delay(LookInterval, ending.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (ending.IsCancellationRequested)
                return;

            if (await IsListening())
            {
                (isInGame, absence) = (mark.IsSet, TimeSpan.Zero);
                continue;
            }

            absence += LookInterval;
            if (!isInGame && absence < RestartTime)
                continue;

            Log.Info("The server on this machine is gone. This game takes its place.");
            await Start();
            // After a failed start, look again after a while.
            (isInGame, absence) = (false, TimeSpan.Zero);
        }
    }

    private async Task Start()
    {
        try
        {
            own = await StartOwn();
            mark.Set();
        }
        catch (Exception error)
        {
            // Another game may have started its server at the same moment. If not, the boot tells the player that no server answers.
            if (await IsListening())
                return;
            IsDataNewer = error is NewerDataException;
            Log.Exception(error, "starting the server inside the game");
        }
    }

    private async Task<GameServer> StartOwn()
    {
        var options = new GameServerOptions { DataFolder = dataFolder, Port = port, Log = static line => Log.Info("[Server] " + line) };
        try
        {
            return await GameServer.Start(options);
        }
        catch (Exception error) when (FindDamaged(error, options) is { } damaged)
        {
            // Nothing is lost for the players: their devices have the profiles, and upload them at the next login.
            Log.Error($"The server inside the game can't read its {damaged} ({error.Message}). It is kept aside, and a new one takes its place.");
            SetAside(damaged);
            return await GameServer.Start(options);
        }
    }

    private static string? FindDamaged(Exception error, GameServerOptions options) => error switch
    {
        SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB } => "backend.db",
        CryptographicException when ServerCertificate.IsDamaged(options) => "certificate.pfx",
        _ => null,
    };

    /// <summary>Into a folder of its own, with what the database has beside it.</summary>
    private void SetAside(string name)
    {
        var aside = Directory.CreateDirectory(Path.Combine(dataFolder, $"damaged {DateTime.Now:yyyy-MM-dd HH.mm.ss}")).FullName;
        foreach (var file in Directory.GetFiles(dataFolder, name + "*"))
            SafeFile.Move(file, Path.Combine(aside, Path.GetFileName(file)));
    }

    private async Task<bool> IsListening()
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
