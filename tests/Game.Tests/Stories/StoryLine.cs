using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Sixfold.Online;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Stories;

/// <summary>All that leads from one player to the server, behind one port as at home. It can break for a while, or for good.</summary>
internal sealed class StoryLine : IDisposable
{
    /// <summary>After so long each end takes the other for gone, and its system closes what is open between them.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(8);

    private readonly BadNetwork packets;
    private readonly TcpListener front;
    private readonly int backendPort;
    private readonly ConcurrentDictionary<Socket, bool> open = new();
    private readonly CancellationTokenSource ending = new();
    private long brokenSince;
    private long brokenUntil;

    public StoryLine(TestServer server)
    {
        backendPort = server.Server.BackendAddress.Port;
        (packets, front) = Open(server.Server.Address.Port);
        Address = server.Server.BackendAddress with { Port = packets.Address.Port };
        _ = Task.Run(Accept);
    }

    public ServerAddress Address { get; }

    public bool IsBroken { get; private set; }

    /// <summary>From now on, for so many seconds.</summary>
    public void Break(double seconds)
    {
        brokenSince = OnlineClock.Timestamp;
        brokenUntil = seconds < double.PositiveInfinity ? brokenSince + (long)(seconds * System.Diagnostics.Stopwatch.Frequency) : long.MaxValue;
        IsBroken = packets.IsCut = true;
    }

    /// <summary>The program at this end is gone.</summary>
    public void Kill()
    {
        Break(double.PositiveInfinity);
        CloseAll();
    }

    /// <summary>Now and then.</summary>
    public void Tend()
    {
        if (!IsBroken)
            return;
        if (OnlineClock.Timestamp >= brokenUntil)
            IsBroken = packets.IsCut = false;
        else if (OnlineClock.GetElapsedTime(brokenSince) > Patience)
            CloseAll();
    }

    public void Dispose()
    {
        ending.Cancel();
        front.Dispose();
        CloseAll();
        packets.Dispose();
    }

    private static (BadNetwork, TcpListener) Open(int port)
    {
        while (true)
        {
            var packets = new BadNetwork(port);
            try
            {
                var front = new TcpListener(IPAddress.Loopback, packets.Address.Port);
                front.Start();
                return (packets, front);
            }
            catch (SocketException)
            {
                // Somebody else has this number for connections.
                packets.Dispose();
            }
        }
    }

    private void CloseAll()
    {
        foreach (var socket in open.Keys)
            socket.Dispose();
        open.Clear();
    }

    private async Task Accept()
    {
        try
        {
            while (true)
                _ = Carry(await front.AcceptSocketAsync(ending.Token));
        }
        catch (Exception error) when (error is OperationCanceledException or SocketException or ObjectDisposedException)
        {
        }
    }

    private async Task Carry(Socket client)
    {
        using var near = client;
        using var far = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        near.NoDelay = true;
        (open[near], open[far]) = (true, true);
        try
        {
            await WaitForLine();
            await far.ConnectAsync(IPAddress.Loopback, backendPort, ending.Token);
            await Task.WhenAny(Pump(near, far), Pump(far, near));
        }
        catch (Exception error) when (error is OperationCanceledException or SocketException or ObjectDisposedException)
        {
        }
        finally
        {
            open.TryRemove(near, out _);
            open.TryRemove(far, out _);
        }
    }

    private async Task Pump(Socket from, Socket to)
    {
        var buffer = new byte[16 * 1024];
        try
        {
            while (await from.ReceiveAsync(buffer, ending.Token) is > 0 and var count)
            {
                await WaitForLine();
                for (var sent = 0; sent < count;)
                    sent += await to.SendAsync(buffer.AsMemory(sent, count - sent), ending.Token);
            }
        }
        catch (Exception error) when (error is OperationCanceledException or SocketException or ObjectDisposedException)
        {
        }
    }

    private async Task WaitForLine()
    {
        while (IsBroken)
            await Task.Delay(10, ending.Token);
    }
}
