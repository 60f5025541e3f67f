using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Sixfold.Online;

namespace Sixfold.Server.Tests;

/// <summary>Stands between clients and the server and treats their packets badly.</summary>
internal sealed class BadNetwork : IDisposable
{
    private readonly IPEndPoint server;
    private readonly Socket front = Open();
    private readonly ConcurrentDictionary<EndPoint, Socket> backs = new();
    private readonly Random random = new(7);

    public BadNetwork(int port)
    {
        server = new IPEndPoint(IPAddress.Loopback, port);
        Address = new ServerAddress("127.0.0.1", ((IPEndPoint)front.LocalEndPoint!).Port);
        Start(front, (packet, from) => backs.GetOrAdd(from, Connect).SendTo(packet, server));
    }

    public ServerAddress Address { get; }

    /// <summary>Nothing passes: whoever is connected has been killed, as far as the other side can tell.</summary>
    public bool IsCut { get; set; }

    /// <summary>Chance of each packet to be lost; as many come twice, and as many late enough to be overtaken.</summary>
    public double Trouble { get; set; }

    /// <summary>Milliseconds, one way.</summary>
    public int Delay { get; set; }

    /// <summary>Somebody on the way who reads every packet and may write into it.</summary>
    public Action<byte[]>? Eavesdropper { get; set; }

    /// <summary>From now on the server sees the clients at other addresses.</summary>
    public void MoveClients()
    {
        foreach (var client in backs.Keys)
        {
            if (backs.TryRemove(client, out var old))
                old.Dispose();
        }
    }

    /// <summary>Somebody elsewhere writes this, and names the clients as the senders to the server, and the server to the clients.</summary>
    public void Forge(byte[] packet)
    {
        foreach (var (client, back) in backs)
        {
            back.SendTo(packet, server);
            front.SendTo(packet, client);
        }
    }

    public void Dispose()
    {
        front.Dispose();
        foreach (var back in backs.Values)
            back.Dispose();
    }

    private static Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    private Socket Connect(EndPoint client)
    {
        var back = Open();
        Start(back, (packet, _) => front.SendTo(packet, client));
        return back;
    }

    private void Start(Socket socket, Action<byte[], EndPoint> pass) => new Thread(() =>
    {
        var buffer = new byte[2000];
        try
        {
            while (true)
            {
                EndPoint from = new IPEndPoint(IPAddress.Any, 0);
                var packet = buffer[..socket.ReceiveFrom(buffer, ref from)];
                Eavesdropper?.Invoke(packet);
                if (IsCut || Draw() < Trouble)
                    continue;

                Send(packet, from, Delay + (Draw() < Trouble ? 30 : 0));
                if (Draw() < Trouble)
                    Send(packet, from, Delay);
            }
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
        }

        void Send(byte[] packet, EndPoint from, int delay)
        {
            if (delay == 0)
                pass(packet, from);
            else
                _ = Task.Delay(delay).ContinueWith(_ => pass(packet, from), TaskScheduler.Default);
        }
    })
    { IsBackground = true }.Start();

    private double Draw()
    {
        lock (random)
            return random.NextDouble();
    }
}
