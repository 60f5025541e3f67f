using System.Collections.Concurrent;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Rooms;

namespace Sixfold.Server.Tests;

/// <summary>A real server on this machine with a data folder of its own, and players who log in to it.</summary>
public class TestServer : IAsyncLifetime
{
    private static readonly ConcurrentDictionary<string, DeviceKey> Devices = new();

    private readonly string folder = Directory.CreateTempSubdirectory("sixfold-server-").FullName;
    private readonly List<string> log = [];
    private GameServer? server;

    public GameServer Server => server!;

    public string Folder => folder;

    /// <summary>The game's own.</summary>
    protected static RoomRules StrictRules { get; } = new GameServerOptions { DataFolder = "" }.RoomRules;

    /// <summary>Matches of tests are short.</summary>
    protected virtual RoomRules RoomRules => StrictRules with { Match = StrictRules.Match!.Hurried };

    protected virtual double LinesAtOnce => new GameServerOptions { DataFolder = folder }.LinesAtOnce;

    public string LogText
    {
        get
        {
            lock (log)
                return string.Join('\n', log);
        }
    }

    public Task InitializeAsync() => Start(0, 0);

    public async Task DisposeAsync()
    {
        await Server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    public Task Restart() => Restart(Task.CompletedTask);

    /// <param name="absence">The place is empty until this ends.</param>
    public Task Restart(Task absence) => Restart(absence, static () => { });

    /// <summary>Stops, and another server takes the place, which knows neither the players nor their logins.</summary>
    /// <param name="absence">The place is empty until this ends.</param>
    public Task Replace(Task absence) => Restart(absence, () =>
    {
        // The address of tests names the certificate.
        foreach (var file in Directory.GetFiles(folder).Where(file => Path.GetExtension(file) != ".pfx"))
            File.Delete(file);
    });

    /// <summary>Stops, and starts on what is in the folder then.</summary>
    /// <param name="change">What happens to the folder meanwhile.</param>
    public Task Restart(Action change) => Restart(Task.CompletedTask, change);

    public BackendClient Connect() => new(Server.BackendAddress);

    /// <summary>A device by its name, the same for the whole run.</summary>
    public static DeviceKey Device(string name) => Devices.GetOrAdd(name, static _ => DeviceKey.Make());

    /// <summary>A player of this device, made at his first login.</summary>
    public Credentials LogIn(string device)
    {
        using var client = Connect();
        Ask<LoginAnswer>(client, done => client.LoginWithDevice(Device(device), create: true, done));
        return Ask<Credentials>(client, client.GetRealtimeToken);
    }

    public static T Ask<T>(BackendClient client, Action<Action<BackendResult<T>>> request)
        where T : class
    {
        var result = Try(client, request);
        Assert.True(result.IsSuccess, result.Error?.ToString());
        return result.Value;
    }

    public static BackendResult<T> Try<T>(BackendClient client, Action<Action<BackendResult<T>>> request)
        where T : class
    {
        BackendResult<T>? answer = null;
        request(result => answer = result);
        Assert.Null(answer);
        Wait.Until(() => answer is not null, client.Poll);
        return answer!.Value;
    }

    private async Task Restart(Task absence, Action prepare)
    {
        var (port, backendPort) = (Server.Address.Port, Server.BackendAddress.Port);
        await Server.DisposeAsync();
        await absence;
        prepare();
        await Start(port, backendPort);
    }

    private async Task Start(int port, int backendPort) => server = await GameServer.Start(new GameServerOptions
    {
        DataFolder = folder,
        Port = port,
        BackendPort = backendPort,
        RoomRules = RoomRules,
        LinesAtOnce = LinesAtOnce,
        Log = line =>
        {
            lock (log)
                log.Add(line);
        },
    });
}
