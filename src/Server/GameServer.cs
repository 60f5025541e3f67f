using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Microsoft.AspNetCore.Connections;
using Sixfold.Online;
using Sixfold.Online.Chat;
using Sixfold.Online.Links;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;
using Sixfold.Server.Backend;

namespace Sixfold.Server;

/// <summary>Everything the game plays on: rooms, chat and voice over UDP, the player backend over HTTPS.</summary>
public sealed class GameServer : IAsyncDisposable
{
    private readonly FileStream claim;
    private readonly X509Certificate2 certificate;
    private readonly BackendStore store;
    private readonly BackendHost backend;
    private readonly UdpHost realtime;

    private GameServer(GameServerOptions options, FileStream claim, X509Certificate2 certificate, BackendStore store, BackendHost backend, UdpHost realtime)
    {
        this.claim = claim;
        this.certificate = certificate;
        this.store = store;
        this.backend = backend;
        this.realtime = realtime;
        Address = new ServerAddress(IPAddress.Loopback.ToString(), realtime.Port, options.Region, FingerprintOf(certificate));
        BackendAddress = Address with { Port = backend.Port };
    }

    /// <summary>For clients on this machine. Clients elsewhere replace the host by this machine's name.</summary>
    public ServerAddress Address { get; }

    /// <summary>Differs from <see cref="Address"/> when the options name two ports, or any free ones.</summary>
    public ServerAddress BackendAddress { get; }

    /// <exception cref="IOException">The port or the data folder can't be used.</exception>
    public static async Task<GameServer> Start(GameServerOptions options)
    {
        if (string.IsNullOrWhiteSpace(options.Region) || options.Region.Contains(':') || Encoding.UTF8.GetByteCount(options.Region) >= UdpLink.ProbeSize)
            throw new ArgumentException("A region has a short name without ':'.");

        var claim = Claim(options.DataFolder);
        X509Certificate2? certificate = null;
        BackendStore? store = null;
        BackendHost? backend = null;
        try
        {
            var secrets = Secrets.Load(Path.Combine(options.DataFolder, "server.key"));
            certificate = ServerCertificate.Load(options);
            store = new BackendStore(Path.Combine(options.DataFolder, "backend.db"), options.Log);
            var api = new BackendApi(store, secrets, FingerprintOf(certificate), Path.Combine(options.DataFolder, "title.json"));
            backend = new BackendHost(api, certificate, GetListenAddress(options), options);
            await Listen(backend, options.BackendPort ?? options.Port).ConfigureAwait(false);

            var rooms = new RoomHub(options.RoomRules, isOnline: true);
            var realtime = new UdpHost(options, secrets.Key, new Dictionary<OnlineService, IHub>
            {
                [OnlineService.Rooms] = rooms,
                [OnlineService.Chat] = new ChatHub(options.LinesAtOnce),
                [OnlineService.Voice] = new RoomHub(new RoomRules { AreRoomsForAll = true }, isOnline: true) { Admits = rooms.MayTalkIn },
            });
            if (!realtime.Start(options.Port))
                throw new IOException(DescribeTaken(options.Port));

            return new GameServer(options, claim, certificate, store, backend, realtime);
        }
        catch
        {
            if (backend is not null)
                await backend.DisposeAsync().ConfigureAwait(false);

            store?.Dispose();
            certificate?.Dispose();
            claim.Dispose();
            throw;
        }
    }

    /// <summary>Tells the clients, finishes what the backend is writing, and closes the store.</summary>
    public async ValueTask DisposeAsync()
    {
        await realtime.Stop().ConfigureAwait(false);
        await backend.DisposeAsync().ConfigureAwait(false);
        store.Dispose();
        // Its key would stay in the store of Windows.
        certificate.Dispose();
        claim.Dispose();
    }

    /// <summary>Lets tests simulate a full disk.</summary>
    internal void LimitStore(bool isFull) => store.Limit(isFull ? 0 : 1L << 40);

    private static string FingerprintOf(X509Certificate2 certificate) => certificate.GetCertHashString(HashAlgorithmName.SHA256);

    /// <summary>A new folder is readable by the server's own user only.</summary>
    private static void MakeFolder(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    private static async Task Listen(BackendHost backend, int port)
    {
        try
        {
            await backend.Start().ConfigureAwait(false);
        }
        catch (Exception exception) when (exception.InnerException is AddressInUseException)
        {
            throw new IOException(DescribeTaken(port), exception);
        }
        catch (SocketException exception) when (exception.SocketErrorCode == SocketError.AccessDenied)
        {
            // Windows has no such ports. There another program keeps this one to itself, or the system has set it aside.
            throw new IOException(OperatingSystem.IsWindows() ? DescribeTaken(port) : $"Port {port} needs an administrator's rights. Name one above 1023 with --port.", exception);
        }
    }

    private static string DescribeTaken(int port) => new ServerMark(port).IsSet
        ? $"Port {port} is taken by a game of Sixfold on this machine, which hosts for itself. Quit the game, start the server, then the game again."
        : $"Port {port} is taken by another program, maybe another server. End that one, or name another port with --port.";

    /// <summary>Locks the data folder: of two servers on one folder, each would miss what the other stores.</summary>
    private static FileStream Claim(string folder)
    {
        try
        {
            MakeFolder(folder);
            return new FileStream(Path.Combine(folder, "in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"The data folder {Path.GetFullPath(folder)} can't be used. If another server runs on it, end that one first. ({exception.Message})", exception);
        }
    }

    private static IPAddress GetListenAddress(GameServerOptions options) => options switch
    {
        { IsOpenToOthers: false } => IPAddress.Loopback,
        _ when Socket.OSSupportsIPv6 => IPAddress.IPv6Any,
        _ => IPAddress.Any,
    };
}
