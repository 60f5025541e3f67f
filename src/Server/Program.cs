using System.Globalization;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;
using Sixfold.Server;

const string Usage = """
    Hosts Sixfold: rooms, chat, voice and the players' data.

      --data FOLDER           where everything is kept (default: data/server)
      --open                  listen on the whole network, not only on this machine
      --region NAME           what players see (default: local)
      --port N                UDP, and TCP unless named apart (default: 27450)
      --backend-port N        TCP
      --certificate FILE      PFX with its key (default: the server makes its own)
      --certificate-password-file FILE
    """;

if (args is ["--help" or "-h"])
{
    Console.WriteLine(Usage);
    return 0;
}

using var log = new LogWriter(Console.Out);
try
{
    if (Read(args, log) is not { } options)
    {
        Console.Error.WriteLine(Usage);
        return 2;
    }

    await using var server = await GameServer.Start(options);
    var reach = options.IsOpenToOthers ? "everyone" : "this machine";
    log.Add($"Listening for {reach}: UDP port {server.Address.Port}, TCP port {server.BackendAddress.Port}, region {server.Address.Region}");
    log.Add($"Data: {Path.GetFullPath(options.DataFolder)}");
    log.Add($"Certificate: {server.Address.Fingerprint}");

    var stop = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    await stop.Task;
    log.Add("Stopping");

    void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        stop.TrySetResult();
    }
}
catch (Exception exception) when (exception is IOException or SocketException or ArgumentException or UnauthorizedAccessException or CryptographicException or SqliteException)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}

return 0;

static GameServerOptions? Read(string[] args, LogWriter log)
{
    var options = new GameServerOptions { DataFolder = Path.Combine("data", "server"), Log = line => log.Add($"{DateTime.UtcNow:HH:mm:ss} {line}") };
    for (var i = 0; i < args.Length; i++)
    {
        if (args[i] == "--open")
        {
            options = options with { IsOpenToOthers = true };
            continue;
        }

        var name = args[i];
        if (++i == args.Length)
            return null;

        var value = args[i];
        var port = int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number < 65536 ? number : -1;
        options = name switch
        {
            "--data" => options with { DataFolder = value },
            "--region" => options with { Region = value },
            "--port" when port >= 0 => options with { Port = port },
            "--backend-port" when port >= 0 => options with { BackendPort = port },
            "--certificate" => options with { CertificateFile = value },
            "--certificate-password-file" => options with { CertificatePassword = File.ReadAllText(value).Trim() },
            _ => null!,
        };
        if (options is null)
            return null;
    }

    return options;
}
