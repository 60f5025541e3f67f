using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online;

namespace Sixfold.Desktop;

/// <summary>What a player can write behind the start command.</summary>
internal sealed record StartOptions
{
    public static readonly string Usage = $"""
        Sixfold: short matches of six. Starts without any option.

          --server HOST[:PORT]    play on this server (default: the one on this machine, else an own one);
                                  an address with colons goes in brackets: [fd00::2]:27450
          --data FOLDER           another folder is another player (default: your user's data folder)
          --size WIDTHxHEIGHT     of the window
          --fullscreen
          --scene NAME            open a scene of its own, such as Gallery or ShootingRange, instead of the game
          --match MAP             straight into a match, alone after some seconds: {string.Join(", ", SceneIds.DeathmatchMaps)},
                                  {string.Join(", ", SceneIds.BlueprintMaps)}, Zombie, Tutorial;
                                  Any is the lobby's quick match
          --offline               matches alone, without a server
          --port NUMBER           of the own server (default: 27450)

        For developers. Such a program plays only with its like, and in a data folder of its own unless you name one:

          --developer             F8 opens the log and its tools, and payments can be made to fail
          --seconds NUMBER        length of the matches
          --drive                 take orders from standard input, one a line; "help" lists them
        """;

    public string DataFolder
    {
        get => field ?? Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            IsForDevelopers ? "Sixfold for developers" : "Sixfold");
        init;
    }

    /// <summary>Null: the server on this machine, or an own one.</summary>
    public ServerAddress? Server { get; init; }

    public int Port { get; init; } = ServerAddress.DefaultPort;

    public WindowOptions Window { get; init; } = new() { Title = "Sixfold" };

    public string? Scene { get; init; }

    /// <summary>A map to play at once, instead of the lobby.</summary>
    public string? Match { get; init; }

    /// <summary>Length of a match; null for the game's own.</summary>
    public int? MatchSeconds { get; init; }

    public bool IsOffline { get; init; }

    public bool IsDriven { get; init; }

    public bool HasTools { get; init; }

    /// <summary>The program can do what other players' can't, so it only plays with others like it.</summary>
    public bool IsForDevelopers => HasTools || IsDriven || MatchSeconds is not null;

    /// <summary>Null when something is not understood.</summary>
    public static StartOptions? Read(IReadOnlyList<string> args)
    {
        var options = new StartOptions();
        for (var i = 0; i < args.Count; i++)
        {
            switch (args[i])
            {
                case "--fullscreen":
                    options = options with { Window = options.Window with { IsFullscreen = true } };
                    continue;
                case "--offline":
                    options = options with { IsOffline = true };
                    continue;
                case "--developer":
                    options = options with { HasTools = true };
                    continue;
                case "--drive":
                    options = options with { IsDriven = true };
                    continue;
            }
            if (i + 1 == args.Count)
                return null;
            var read = options.With(args[i], args[++i]);
            if (read is null)
                return null;
            options = read;
        }
        return options;
    }

    private StartOptions? With(string name, string value)
    {
        switch (name)
        {
            case "--data" when value.Length > 0:
                return this with { DataFolder = Path.GetFullPath(value) };
            case "--scene":
                return this with { Scene = value };
            case "--match":
                return MatchShortcut.Knows(value) ? this with { Match = value } : null;
            case "--server":
                return ServerAddress.Parse(value) is { } server ? this with { Server = server } : null;
            case "--port":
                return Number(value) is > 0 and < 65536 and var port ? this with { Port = port } : null;
            case "--seconds":
                return Number(value) is > 0 and var seconds ? this with { MatchSeconds = seconds } : null;
            case "--size":
                var parts = value.Split('x');
                return parts.Length == 2 && Number(parts[0]) is >= 640 and var width && Number(parts[1]) is >= 360 and var height
                    ? this with { Window = Window with { Width = width, Height = height, IsSizeChosen = true } }
                    : null;
            default:
                return null;
        }

        static int Number(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : -1;
    }
}
