using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;
using Sixfold.Online;
using Sixfold.Server;

const long SpaceToStart = 1 << 20;

if (args.Contains("--help") || args.Contains("-h"))
{
    Console.WriteLine(StartOptions.Usage);
    return 0;
}

PromptWaits.Begin();
using var log = new LogWriter(Console.Out);
GameServerOptions options;
try
{
    options = StartOptions.Read(args) with { Log = log.Add };
}
catch (Exception exception) when (exception is ArgumentException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"{exception.Message} --help lists the options.");
    return 2;
}

try
{
    await using var server = await GameServer.Start(options);
    log.Add($"Data: {Path.GetFullPath(options.DataFolder)}");
    log.Add($"Certificate: {ServerAddress.Spell(server.Address.Fingerprint)}");
    log.Add($"Listening on port {options.Port}, UDP and TCP, region {options.Region}");
    foreach (var line in options.IsOpenToOthers ? DescribeWays(options.Port) : ["Only games on this machine reach it. Friends do when it is started with --open."])
        log.Add(line);

    var stop = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    using var closing = ClosedTerminal.Watch(() => stop.TrySetResult());
    await stop.Task;
    log.Add("Stopping");

    void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        stop.TrySetResult();
    }
}
catch (SqliteException exception) when (exception.SqliteErrorCode is SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB)
{
    Console.Error.WriteLine($"""
        {Path.Combine(Path.GetFullPath(options.DataFolder), "backend.db")} is damaged. ({exception.Message})
        Put back a copy of the whole folder. Without one move that file away: players bring their profiles along when they next log in.
        Whoever had signed in with an account has to do so again, first on the device that has the profile.
        """);
    return 1;
}
// The store names a full disk in many ways, and sometimes not at all.
catch (Exception exception) when (exception is IOException or SqliteException && new DriveInfo(Path.GetFullPath(options.DataFolder)).AvailableFreeSpace < SpaceToStart)
{
    Console.Error.WriteLine($"The disk of {Path.GetFullPath(options.DataFolder)} is full. Make room there, or name a folder on another disk with --data.");
    return 1;
}
catch (Exception exception) when (exception is IOException or SocketException or ArgumentException or UnauthorizedAccessException or CryptographicException or SqliteException)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}

return 0;

static string[] DescribeWays(int port)
{
    var end = port == ServerAddress.DefaultPort ? "" : $":{port}";
    var places = OwnAddresses.Find() is { Count: > 0 } found ? found : [Environment.MachineName];
    return
    [
        $"Friends in your network start the game with --server {string.Join(" or ", places.Select(place => place + end))}",
        $"Friends elsewhere write your router's public address there, and the router has to pass on port {port}, UDP and TCP, to this machine.",
        $"A firewall on this machine has to let port {port} in, UDP and TCP, also for friends in your network.",
    ];
}
