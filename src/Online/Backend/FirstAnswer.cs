using System.Net;
using System.Net.Sockets;

namespace Sixfold.Online.Backend;

/// <summary>
/// Connects to whichever of a server's addresses answers first. A router's name often has one of each kind, and only one of them leads on to the
/// server: the other may be silent.
/// </summary>
internal static class FirstAnswer
{
    /// <returns>Without a socket, why there is none: that one was refused counts only when no other was silent.</returns>
    public static async Task<(Socket? Socket, SocketError Error)> Connect(IEnumerable<IPEndPoint> places, CancellationToken cancellation)
    {
        using var ending = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        Socket? first = null;
        var errors = new List<SocketError>();
        await foreach (var answer in Task.WhenEach(places.Select(place => Knock(place, ending.Token))).ConfigureAwait(false))
        {
            var (socket, error) = await answer.ConfigureAwait(false);
            errors.Add(error);
            if (first is not null)
            {
                socket?.Dispose();
            }
            else if (socket is not null)
            {
                first = socket;
                await ending.CancelAsync().ConfigureAwait(false);
            }
        }

        return (first, first is not null ? SocketError.Success
            : errors.Contains(SocketError.TimedOut) ? SocketError.TimedOut
            : errors.Contains(SocketError.ConnectionRefused) ? SocketError.ConnectionRefused
            : SocketError.HostUnreachable);
    }

    /// <summary>A server that vanishes without a word is noticed within some seconds, also by a request that waits there.</summary>
    private static async Task<(Socket? Socket, SocketError Error)> Knock(IPEndPoint place, CancellationToken cancellation)
    {
        Socket? socket = null;
        try
        {
            socket = new Socket(place.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 3);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 1);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, 5);
            await socket.ConnectAsync(place, cancellation).ConfigureAwait(false);
            return (socket, SocketError.Success);
        }
        catch (Exception exception) when (exception is SocketException or OperationCanceledException)
        {
            socket?.Dispose();
            return (null, (exception as SocketException)?.SocketErrorCode ?? SocketError.TimedOut);
        }
    }
}
