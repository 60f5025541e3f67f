using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Sixfold.Online.Backend;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Backend;

/// <summary>Offers the player backend over HTTPS: one request with a body, one answer.</summary>
internal sealed class BackendHost : IAsyncDisposable
{
    private const int MaxRequestSize = 4 * 1024 * 1024;

    /// <summary>A login is short, and strangers get no room for more.</summary>
    private const int MaxLoginSize = 16 * 1024;

    /// <summary>Of one player at once. A game has two under way; the rest is for other devices and for a connection that broke.</summary>
    private const int MaxRequestsOfPlayer = 8;

    private readonly ConcurrentDictionary<string, int> underWay = new();
    private readonly BackendApi api;
    private readonly Action<string> log;
    private readonly WebApplication web;

    public BackendHost(BackendApi api, X509Certificate2 certificate, IPAddress address, int port, Action<string> log)
    {
        this.api = api;
        this.log = log;

        // Nothing but the web server: no configuration files, no routing, no hold on the program's signals.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Services.AddSingleton<IHostLifetime, OwnersLifetime>();
        builder.WebHost.UseKestrelCore().UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = MaxRequestSize;
            kestrel.Limits.MinRequestBodyDataRate = new MinDataRate(bytesPerSecond: 2048, gracePeriod: TimeSpan.FromSeconds(10));
            kestrel.Listen(address, port, listen =>
            {
                listen.Protocols = HttpProtocols.Http1;
                listen.UseHttps(certificate);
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

    private async Task Answer(HttpContext context)
    {
        var answer = new WireWriter();
        var session = context.Request.Headers.Authorization.ToString();
        var player = api.FindPlayer(session);
        try
        {
            // Before the body is read: unfinished ones would fill the memory.
            if (player is not null && underWay.AddOrUpdate(player, 1, static (_, count) => count + 1) > MaxRequestsOfPlayer)
            {
                context.Response.StatusCode = StatusCodes.Status429TooManyRequests;
                return;
            }

            if (player is null)
                context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MaxLoginSize;

            using var body = new MemoryStream();
            await context.Request.Body.CopyToAsync(body, context.RequestAborted).ConfigureAwait(false);
            var request = body.GetBuffer().AsMemory(0, (int)body.Length);
            answer.Int(0);
            if (request.Length > 0 && (BackendOperation)request.Span[0] == BackendOperation.ReceivePushes)
                await ReceivePushes(context, session, request, answer).ConfigureAwait(false);
            else
                api.Handle(session, request.Span, answer);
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
            return;
        }
        catch (Exception exception)
        {
            log($"A backend request failed: {exception}");
            answer.Truncate(0);
            answer.Int((int)BackendErrorCode.ServerError).String("The server made a mistake.");
        }

        finally
        {
            if (player is not null && underWay.AddOrUpdate(player, 0, static (_, count) => count - 1) == 0)
                underWay.TryRemove(KeyValuePair.Create(player, 0));
        }

        context.Response.ContentLength = answer.Length;
        await context.Response.Body.WriteAsync(answer.Written.ToArray(), CancellationToken.None).ConfigureAwait(false);
    }

    /// <summary>Waits for as long as the client does and the server runs.</summary>
    private async Task ReceivePushes(HttpContext context, string session, ReadOnlyMemory<byte> request, WireWriter answer)
    {
        var lifetime = web.Lifetime.ApplicationStopping;
        using var either = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, lifetime);
        await api.ReceivePushes(session, request, answer, either.Token).ConfigureAwait(false);
    }

    /// <summary>The program around it ends the server. The usual one would keep Ctrl+C from the game and stop the server under it.</summary>
    private sealed class OwnersLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
