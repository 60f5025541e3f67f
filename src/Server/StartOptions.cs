using System.Globalization;

namespace Sixfold.Server;

/// <summary>The options that a host can write after the start command.</summary>
internal static class StartOptions
{
    public const string Usage = """
        Hosts Sixfold: rooms, chat, voice and the players' data.

          --open                  listen on the whole network, not only on this machine
          --port NUMBER           UDP and TCP (default: 27450)
          --data FOLDER           where everything is kept (default: data/server where you start it, if that is there,
                                  else one folder of your user; the start says which)
          --one-address           limit connections instead of addresses: for more than a hundred players who all
                                  seem to have one address, as behind a proxy or in a container. New accounts
                                  and what they store stay limited for all of them together
          --region NAME           what players see (default: local)
          --certificate FILE      PFX with its key (default: the server makes its own)
          --certificate-password-file FILE
        """;

    private static readonly string FolderHere = Path.Combine("data", "server");

    /// <summary>Doesn't depend on where the program lies, or a new copy of it would be another server to its players.</summary>
    private static string DefaultFolder
    {
        get
        {
            var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
            return home.Length == 0 || Directory.Exists(FolderHere) ? FolderHere : Path.Combine(home, "Sixfold-server");
        }
    }

    /// <exception cref="ArgumentException">Says which option isn't understood.</exception>
    public static GameServerOptions Read(IReadOnlyList<string> args)
    {
        var options = new GameServerOptions { DataFolder = DefaultFolder };
        for (var i = 0; i < args.Count; i++)
        {
            if (args[i] == "--open")
                options = options with { IsOpenToOthers = true };
            else if (args[i] == "--one-address")
                options = options with { IsAddressShared = true };
            else
                options = With(options, args[i], i + 1 < args.Count ? args[++i] : "");
        }

        return options;
    }

    private static GameServerOptions With(GameServerOptions options, string name, string value) => name switch
    {
        "--data" or "--region" or "--port" or "--certificate" or "--certificate-password-file" when value.Length == 0 || value.StartsWith("--", StringComparison.Ordinal) =>
            throw new ArgumentException($"{name} needs a value."),
        "--data" => options with { DataFolder = value },
        "--region" => options with { Region = value },
        "--port" => options with { Port = ReadPort(value) },
        "--certificate" => options with { CertificateFile = value },
        "--certificate-password-file" => options with { CertificatePassword = File.ReadAllText(value).Trim() },
        _ => throw new ArgumentException($"There is no option {name}."),
    };

    private static int ReadPort(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var port) && port is > 0 and < 65536
        ? port
        : throw new ArgumentException($"--port needs a number from 1 to 65535, not {text}.");
}
