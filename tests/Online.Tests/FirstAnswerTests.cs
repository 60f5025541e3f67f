using System.Net;
using System.Net.Sockets;
using Sixfold.Online.Backend;

namespace Sixfold.Online.Tests;

public sealed class FirstAnswerTests
{
    [Fact]
    public async Task A_silent_address_keeps_nobody_from_one_that_answers()
    {
        // Its queue is full with one, so the system drops whoever comes after.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start(0);
        using var queued = new TcpClient();
        await queued.ConnectAsync((IPEndPoint)silent.LocalEndpoint);
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        using var patience = new CancellationTokenSource(1000);

        using var socket = (await FirstAnswer.Connect([(IPEndPoint)silent.LocalEndpoint, (IPEndPoint)server.LocalEndpoint], patience.Token)).Socket;
        Assert.Equal(server.LocalEndpoint, socket?.RemoteEndPoint);

        // Whether a server is there can't be told while one of its addresses says nothing.
        var closed = (IPEndPoint)server.LocalEndpoint;
        server.Stop();
        Assert.Equal(SocketError.ConnectionRefused, (await FirstAnswer.Connect([closed], patience.Token)).Error);
        Assert.Equal(SocketError.TimedOut, (await FirstAnswer.Connect([closed, (IPEndPoint)silent.LocalEndpoint], patience.Token)).Error);
    }
}
