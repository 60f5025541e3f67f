using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Sixfold.Server.Tests;

/// <summary>The server as a program of its own, so that its memory can be told from the test's.</summary>
internal sealed class ServerProcess : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("sixfold-process-").FullName;
    private readonly Process process;
    private readonly List<string> log = [];

    public ServerProcess()
    {
        using (var probe = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp))
        {
            probe.Bind(new IPEndPoint(IPAddress.Loopback, 0));
            Port = ((IPEndPoint)probe.LocalEndPoint!).Port;
        }

        process = Process.Start(new ProcessStartInfo("dotnet", ["exec", typeof(GameServer).Assembly.Location, "--port", Port.ToString(CultureInfo.InvariantCulture), "--data", folder])
        {
            RedirectStandardOutput = true,
        })!;
        process.OutputDataReceived += (_, line) =>
        {
            lock (log)
                log.Add(line.Data ?? "");
        };
        process.BeginOutputReadLine();
        Wait.Until(() => Log.Contains("Listening"), () => Assert.False(process.HasExited), seconds: 60);
        Key = File.ReadAllBytes(Path.Combine(folder, "server.key"));
    }

    public int Port { get; }

    /// <summary>Signs tokens that it takes for its own.</summary>
    public byte[] Key { get; }

    public string Log
    {
        get
        {
            lock (log)
                return string.Join('\n', log);
        }
    }

    /// <summary>The most that it has had so far.</summary>
    public long Megabytes
    {
        get
        {
            process.Refresh();
            return process.PeakWorkingSet64 >> 20;
        }
    }

    /// <summary>That all its threads have worked, which tells more than the clock where others use the machine.</summary>
    public double WorkSeconds
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime.TotalSeconds;
        }
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
