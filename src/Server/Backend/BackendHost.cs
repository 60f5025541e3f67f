using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Https;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Sixfold.Online.Backend;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Backend;

/// <summary>Offers the player backend over HTTPS: one request with a body, one answer.</summary>
internal sealed class BackendHost : IAsyncDisposable
{
    private const int MaxRequestSize = 4 * 1024 * 1024;

    /// <summary>Bytes of a request without a session. A login is short, and strangers may not send more.</summary>
    private const int MaxLoginSize = 16 * 1024;

    /// <summary>
    /// Requests of one player at once. A game has two under way; the rest is for other devices and for requests of a connection that broke.
    /// </summary>
    private const int MaxRequestsOfPlayer = 8;

    /// <summary>Requests without a session from one address at once: players who log in.</summary>
    private const int MaxRequestsOfStrangers = 500;

    /// <summary>Connections from one address. A game has two, and each takes some ten kilobytes.</summary>
    private const int MaxConnections = 1000;

    /// <summary>Bytes of a long answer that are sent at once.</summary>
    private const int PartSize = 32 * 1024;

    /// <summary>
    /// Bytes in a packet, which both ends keep to: fits through every line. Some drop longer ones without a word, and profiles would never get through.
    /// </summary>
    private const int PacketSize = 1200;

    /// <summary>TCP_MAXSEG of Linux.</summary>
    private const int LongestSegment = 2;

    /// <summary>How long a request may take to arrive, and its answer to be sent. Clients give up earlier.</summary>
    private static readonly TimeSpan TransferTime = TimeSpan.FromSeconds(20);

    private readonly RequestMemory memory = new();
    private readonly RequestMemory connections = new();

    /// <summary>Limits new connections from one address, since each begins with slow cryptography.</summary>
    private readonly AddressMeter visits = new(perSecond: 50, burst: 1000);

    /// <summary>
    /// Only half of the processors work on requests, as checking passwords is slow on purpose. The other half is left to the rooms.
    /// </summary>
    private readonly Turns turns = new(Math.Max(2, Environment.ProcessorCount / 2));
    private readonly long start = Stopwatch.GetTimestamp();
    private readonly BackendApi api;
    private readonly GameServerOptions options;
    private readonly WebApplication web;

    public BackendHost(BackendApi api, X509Certificate2 certificate, IPAddress address, GameServerOptions options)
    {
        this.api = api;
        this.options = options;

        // Who else signed a certificate is looked for on the network, and on Windows also for one that the server has made itself.
        var isOwn = certificate.IssuerName.RawData.AsSpan().SequenceEqual(certificate.SubjectName.RawData);
        var tls = new SslServerAuthenticationOptions { ServerCertificateContext = SslStreamCertificateContext.Create(certificate, null, offline: isOwn) };

        // Nothing but the web server: no configuration files, no routing, no hold on the program's signals.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Services.AddSingleton<IHostLifetime, OwnersLifetime>();
        builder.WebHost.UseKestrelCore().UseKestrelHttpsConfiguration().UseSockets(static sockets => sockets.CreateBoundListenSocket = Bind).ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = MaxRequestSize;
            kestrel.Limits.MinRequestBodyDataRate = new MinDataRate(bytesPerSecond: 2048, gracePeriod: TimeSpan.FromSeconds(10));
            kestrel.Listen(address, options.BackendPort ?? options.Port, listen =>
            {
                listen.Protocols = HttpProtocols.Http1;
                listen.Use(LetIn);
                listen.UseHttps(new TlsHandshakeCallbackOptions { OnConnection = _ => ValueTask.FromResult(tls) });
            });
        });
        web = builder.Build();
        web.Run(Answer);
    }

    public int Port => new Uri(web.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First()).Port;

    public Task Start() => web.StartAsync();

    public async ValueTask DisposeAsync()
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(2));
        await web.StopAsync(patience.Token).ConfigureAwait(false);
        await web.DisposeAsync().ConfigureAwait(false);
    }

    private static Socket Bind(EndPoint place)
    {
        var socket = SocketTransportOptions.CreateDefaultBoundListenSocket(place);

        // Others have no such option, or take it only later. Windows finds out by itself what gets through.
        if (OperatingSystem.IsLinux())
            socket.SetRawSocketOption((int)SocketOptionLevel.Tcp, LongestSegment, BitConverter.GetBytes(PacketSize));

        return socket;
    }

    /// <summary>Closes new connections from an address that has too many.</summary>
    private ConnectionDelegate LetIn(ConnectionDelegate next) => async connection =>
    {
        var home = AddressMeter.HomeOf((IPEndPoint)connection.RemoteEndPoint!, options.IsAddressShared);
        using var place = connections.Enter(home.ToString(), home.ToString(), MaxConnections);
        if (place is not null && visits.Take(home))
            await next(connection).ConfigureAwait(false);
    };

    private async Task Answer(HttpContext context)
    {
        var answer = new WireWriter();
        var session = context.Request.Headers.Authorization.ToString();
        var player = api.FindPlayer(session);
        var client = AddressMeter.HomeOf(new IPEndPoint(context.Connection.RemoteIpAddress!, context.Connection.RemotePort), options.IsAddressShared);
        var home = client.ToString();

        // Count the request before its body is read, since unfinished bodies would fill the memory.
        using var share = player is null
            ? memory.Enter(home, home, MaxRequestsOfStrangers)
            : memory.Enter(player, home, MaxRequestsOfPlayer);
        if (share is null)
        {
            context.Response.StatusCode = StatusCodes.Status429TooManyRequests;
            return;
        }

        var claimed = 0L;
        try
        {
            if (player is null)
                context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MaxLoginSize;

            if (await Read(context, share).ConfigureAwait(false) is not { } request)
            {
                context.Response.StatusCode = StatusCodes.Status429TooManyRequests;
                return;
            }

            answer.Int(0);
            if (request.Length > 0 && (BackendOperation)request.Span[0] == BackendOperation.ReceivePushes)
                await ReceivePushes(context, session, request, EnterTurn, answer).ConfigureAwait(false);
            else
                await Handle(request).ConfigureAwait(false);
        }
        catch (BackendException exception)
        {
            answer.Truncate(0);
            answer.Int((int)exception.Code).String(exception.Message);
        }
        catch (WireException exception)
        {
            answer.Truncate(0);
            answer.Int((int)BackendErrorCode.InvalidRequest).String(exception.Message);
        }
        catch (Microsoft.AspNetCore.Http.BadHttpRequestException exception)
        {
            context.Response.StatusCode = exception.StatusCode;
            return;
        }
        catch (Exception exception) when (exception is OperationCanceledException or IOException)
        {
            context.Abort();
            return;
        }
        catch (Exception exception)
        {
            options.Log($"A backend request failed: {exception}");
            answer.Truncate(0);
            answer.Int((int)BackendErrorCode.ServerError).String("The server made a mistake.");
        }

        context.Response.Headers[BackendLink.AgeHeader] = Math.Ceiling(Stopwatch.GetElapsedTime(start).TotalSeconds).ToString(CultureInfo.InvariantCulture);
        if (share.TryTake(answer.Length - claimed))
            await Write(context, answer.Memory).ConfigureAwait(false);
        else
            context.Response.StatusCode = StatusCodes.Status429TooManyRequests;

        Task<Turns.Turn> EnterTurn() => turns.Enter(home, player ?? "strangers");

        async Task Handle(ReadOnlyMemory<byte> request)
        {
            using var turn = await EnterTurn().ConfigureAwait(false);
            api.Handle(session, AddressMeter.HomeOf(context.Connection.RemoteIpAddress!), request.Span, answer, Claim);
        }

        void Claim(long size)
        {
            if (!share.TryTake(size))
                throw new Microsoft.AspNetCore.Http.BadHttpRequestException("Too many long answers.", StatusCodes.Status429TooManyRequests);

            claimed += size;
        }
    }

    /// <returns>Null when the request needs more memory than this client may have.</returns>
    private static async Task<ReadOnlyMemory<byte>?> Read(HttpContext context, RequestMemory.Share share)
    {
        // Clients always send the length, so a request without one has no body.
        var size = context.Request.ContentLength ?? 0;
        if (size > context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize)
            throw new Microsoft.AspNetCore.Http.BadHttpRequestException("Too long.", StatusCodes.Status413PayloadTooLarge);

        if (!share.TryTake(size))
            return null;

        using var patience = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted);
        patience.CancelAfter(TransferTime);
        var body = new byte[size];
        await context.Request.Body.ReadExactlyAsync(body, patience.Token).ConfigureAwait(false);
        return body;
    }

    private static async Task Write(HttpContext context, ReadOnlyMemory<byte> answer)
    {
        using var patience = new CancellationTokenSource(TransferTime);
        try
        {
            // Part by part: the web server copies what it is given, also when the client doesn't take it.
            context.Response.ContentLength = answer.Length;
            for (; !answer.IsEmpty; answer = answer[Math.Min(PartSize, answer.Length)..])
                await context.Response.Body.WriteAsync(answer[..Math.Min(PartSize, answer.Length)], patience.Token).ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            context.Abort();
        }
    }

    /// <summary>Waits until a message comes, the client gives up or the server stops.</summary>
    private async Task ReceivePushes(HttpContext context, string session, ReadOnlyMemory<byte> request, Func<Task<Turns.Turn>> enter, WireWriter answer)
    {
        var lifetime = web.Lifetime.ApplicationStopping;
        using var either = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, lifetime);
        await api.ReceivePushes(session, request, enter, answer, either.Token).ConfigureAwait(false);
    }

    /// <summary>
    /// Leaves the end of the server to the program around it. The default would catch Ctrl+C, and stop the server while the game still runs.
    /// </summary>
    private sealed class OwnersLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
