using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Sixfold.Server.Tests;

/// <summary>The server as a program of its own, so that its memory can be told from the test's.</summary>
internal sealed class ServerProcess : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("sixfold-process-").FullName;
    private Process process;
    private readonly List<string> log = [];

    public ServerProcess()
    {
        while (!TryTakePort())
        {
        }

        process = Start();
        Key = File.ReadAllBytes(Path.Combine(folder, "server.key"));
    }

    public int Port { get; private set; }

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

    /// <summary>Without a word to anybody, on the same data.</summary>
    public void Restart()
    {
        End();
        lock (log)
            log.Clear();
        process = Start();
    }

    public void Dispose()
    {
        End();
        Directory.Delete(folder, recursive: true);
    }

    private void End()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }

    private Process Start()
    {
        var started = Process.Start(new ProcessStartInfo("dotnet", ["exec", typeof(GameServer).Assembly.Location, "--port", Port.ToString(CultureInfo.InvariantCulture), "--data", folder])
        {
            RedirectStandardOutput = true,
        })!;
        started.OutputDataReceived += (_, line) =>
        {
            lock (log)
                log.Add(line.Data ?? "");
        };
        started.BeginOutputReadLine();
        Wait.Until(() => Log.Contains("Listening"), () => Assert.False(started.HasExited), seconds: 60);
        return started;
    }

    /// <summary>The server needs it for both protocols, and somebody's connection may have it for one.</summary>
    private bool TryTakePort()
    {
        using var datagrams = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        datagrams.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        Port = ((IPEndPoint)datagrams.LocalEndPoint!).Port;
        try
        {
            using var stream = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            stream.Bind(new IPEndPoint(IPAddress.Any, Port));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
