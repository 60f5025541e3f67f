using System.Diagnostics;
using System.Globalization;

namespace Sixfold.Bench;

/// <summary>One of the two relays as a program of its own, so that its work can be told from that of the players who load it.</summary>
internal sealed class OnlineRelayProcess : IDisposable
{
    /// <summary>Makes this program such a relay, before the word for which one.</summary>
    public const string Order = "serve";

    private const string Rooms = "rooms", Bare = "bare";

    private readonly Process process;

    public OnlineRelayProcess(bool isBare)
    {
        process = Process.Start(new ProcessStartInfo("dotnet", ["exec", typeof(OnlineRelayProcess).Assembly.Location, Order, isBare ? Bare : Rooms])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        var words = process.StandardOutput.ReadLine()?.Split(' ') ?? throw new InvalidOperationException("The relay ended.");
        Port = int.Parse(words[0], CultureInfo.InvariantCulture);
        Key = isBare ? null : Convert.FromHexString(words[1]);
    }

    public int Port { get; }

    /// <summary>Signs tokens that the game server takes for its own; the bare relay wants none.</summary>
    public byte[]? Key { get; }

    /// <summary>What all its threads have worked: others who use the machine take their time from the clock, but not from this.</summary>
    public double WorkSeconds
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime.TotalSeconds;
        }
    }

    /// <summary>Lasts until whoever ordered it is gone.</summary>
    public static void Serve(string kind)
    {
        if (kind == Bare)
        {
            using var relay = new OnlineBareRelay(OnlineLoad.Groups);
            Tell($"{relay.Port}");
        }
        else
        {
            using var server = new MeasuredServer();
            Tell($"{server.Port} {Convert.ToHexString(server.Key)}");
        }

        static void Tell(string place)
        {
            Console.WriteLine(place);
            Console.In.ReadToEnd();
        }
    }

    public void Dispose()
    {
        process.StandardInput.Close();
        process.WaitForExit();
        process.Dispose();
    }
}
