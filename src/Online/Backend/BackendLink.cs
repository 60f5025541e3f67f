using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Backend;

/// <summary>Carries requests to the server one after another, and keeps their answers until the caller polls.</summary>
internal sealed class BackendLink : IDisposable
{
    /// <summary>In the head of each answer: for how many seconds the server has run.</summary>
    public const string AgeHeader = "Server-Age";

    /// <summary>Bytes. Twice what a player may keep at a server; a server that sends more tries to fill the memory.</summary>
    private const int MaxAnswerSize = 8 * 1024 * 1024;

    private static readonly TimeSpan RequestTime = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan PushTime = TimeSpan.FromSeconds(40);

    /// <summary>How long a server may be silent that is asked to connect.</summary>
    private static readonly TimeSpan KnockTime = TimeSpan.FromSeconds(5);

    private readonly ServerTrust trust;
    private readonly HttpClient http;
    private readonly Uri address;
    private readonly ConcurrentQueue<Action> answers = new();
    private readonly CancellationTokenSource ending = new();
    private Task last = Task.CompletedTask;

    public BackendLink(ServerAddress server, string? knownServers)
    {
        trust = new ServerTrust(server, knownServers);
        address = new UriBuilder(Uri.UriSchemeHttps, server.Host, server.Port).Uri;
        http = new HttpClient(new SocketsHttpHandler
        {
            // Looking the name up takes five seconds more where the first of two name servers doesn't answer.
            ConnectTimeout = 2 * KnockTime,
            ConnectCallback = Connect,
            UseCookies = false,
            UseProxy = false,
            SslOptions = new SslClientAuthenticationOptions
            {
                // Windows would ask the network for the unknown root, and wait for an answer.
                CertificateChainPolicy = new X509ChainPolicy { RevocationMode = X509RevocationMode.NoCheck, DisableCertificateDownloads = true },
                RemoteCertificateValidationCallback = (_, certificate, _, errors) => trust.Accepts(certificate, errors),
            },
        })
        {
            Timeout = Timeout.InfiniteTimeSpan,
            MaxResponseContentBufferSize = MaxAnswerSize,
        };
    }

    public delegate T ReadAnswer<out T>(ref WireReader answer);

    public CancellationToken Ending => ending.Token;

    /// <inheritdoc cref="ServerTrust.WasKnown"/>
    public bool WasKnown => trust.WasKnown;

    /// <inheritdoc cref="ServerTrust.Fingerprint"/>
    public string ServerFingerprint => trust.Fingerprint;

    /// <inheritdoc cref="ServerTrust.RefusedFingerprint"/>
    public string? RefusedFingerprint => trust.RefusedFingerprint;

    /// <summary>The last try to connect was refused: the server's machine is there, but no server runs on it.</summary>
    public bool IsServerGone { get; private set; }

    /// <summary>
    /// When the server was started that answered last, UTC by this machine's clock. Its rooms are younger. Once a try was refused, that moment: whichever
    /// server answers next may be another.
    /// </summary>
    public DateTime ServerStart { get; private set; }

    /// <param name="session">Asked when the request's turn comes, so one made right after a login belongs to it.</param>
    /// <param name="done">Called from <see cref="Poll"/>.</param>
    public void Send<T>(WireWriter request, Func<string?> session, ReadAnswer<T> read, Action<BackendResult<T>> done)
        where T : class
    {
        var body = request.Written.ToArray();
        Send(() => Ask(body, session(), read, RequestTime), done);
    }

    /// <summary>Sends a request that the device's key has to vouch for.</summary>
    /// <param name="purpose">What the signature is good for.</param>
    /// <param name="write">Writes what follows the public half, the challenge and the signature.</param>
    /// <inheritdoc cref="Send{T}(WireWriter, Func{string}, ReadAnswer{T}, Action{BackendResult{T}})"/>
    public void SendSigned<T>(
        BackendOperation operation, DeviceKey key, string purpose, Action<WireWriter> write, Func<string?> session, ReadAnswer<T> read, Action<BackendResult<T>> done)
        where T : class => Send(
            async () =>
            {
                var challenge = await Ask([(byte)BackendOperation.GetChallenge], null, (ref WireReader answer) => answer.String(), RequestTime).ConfigureAwait(false);
                if (!challenge.IsSuccess)
                    return new BackendResult<T>(null, challenge.Error);

                var signature = key.Sign(purpose, challenge.Value, trust.Fingerprint);
                var request = new WireWriter().Begin((byte)operation).Block(key.PublicHalf).String(challenge.Value).Block(signature);
                write(request);
                return await Ask(request.Written.ToArray(), session(), read, RequestTime).ConfigureAwait(false);
            },
            done);

    /// <summary>Beside the others, because it may take long.</summary>
    public Task<BackendResult<T>> AskBeside<T>(byte[] body, string session, ReadAnswer<T> read)
        where T : class => Ask(body, session, read, PushTime);

    /// <inheritdoc cref="ServerTrust.Accept"/>
    public void Accept(string fingerprint) => trust.Accept(fingerprint);

    public void Answer(Action callback) => answers.Enqueue(callback);

    public void Poll(CallbackGuard guard)
    {
        // Only what is here now: a callback may ask again and be answered in no time.
        for (var left = answers.Count; left > 0 && answers.TryDequeue(out var answer); left--)
            guard.Run(answer);
    }

    /// <summary>Lets requests under way end; their answers are dropped.</summary>
    public void Dispose()
    {
        last.Wait(TimeSpan.FromSeconds(3));
        ending.Cancel();
        http.Dispose();
    }

    private async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancellation)
    {
        var addresses = await Dns.GetHostAddressesAsync(context.DnsEndPoint.Host, cancellation).ConfigureAwait(false);
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        patience.CancelAfter(KnockTime);
        var (socket, error) = await FirstAnswer.Connect(addresses.Select(address => new IPEndPoint(address, context.DnsEndPoint.Port)), patience.Token).ConfigureAwait(false);
        IsServerGone = error == SocketError.ConnectionRefused;
        if (IsServerGone)
            ServerStart = DateTime.UtcNow;

        return socket is null ? throw new SocketException((int)error) : new NetworkStream(socket, ownsSocket: true);
    }

    private void Send<T>(Func<Task<BackendResult<T>>> ask, Action<BackendResult<T>> done)
        where T : class
    {
        var before = last;
        last = Task.Run(async () =>
        {
            await before.ConfigureAwait(false);
            var result = await ask().ConfigureAwait(false);
            answers.Enqueue(() => done(result));
        });
    }

    private async Task<BackendResult<T>> Ask<T>(byte[] body, string? session, ReadAnswer<T> read, TimeSpan patience)
        where T : class
    {
        try
        {
            using var time = CancellationTokenSource.CreateLinkedTokenSource(ending.Token);
            time.CancelAfter(patience);
            using var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new ByteArrayContent(body) };
            if (session is not null)
                request.Headers.Authorization = new AuthenticationHeaderValue(session);

            using var response = await http.SendAsync(request, time.Token).ConfigureAwait(false);
            response.EnsureSuccessStatusCode();
            if (response.Headers.TryGetValues(AgeHeader, out var ages) && int.TryParse(ages.First(), NumberStyles.None, CultureInfo.InvariantCulture, out var age))
                ServerStart = DateTime.UtcNow.AddSeconds(-age);

            return Read(await response.Content.ReadAsByteArrayAsync(time.Token).ConfigureAwait(false), read);
        }
        catch (HttpRequestException exception) when (exception.HttpRequestError == HttpRequestError.SecureConnectionError && trust.RefusedFingerprint is { } fingerprint)
        {
            return new BackendResult<T>(null, new BackendError(BackendErrorCode.OtherServer, $"{address.Authority} shows another certificate than before: {fingerprint}"));
        }
        catch (Exception exception)
        {
            // Catch everything: the caller waits for an answer, and the next request waits for this one.
            return new BackendResult<T>(null, new BackendError(BackendErrorCode.Unreachable, exception.Message));
        }
    }

    private static BackendResult<T> Read<T>(byte[] answer, ReadAnswer<T> read)
        where T : class
    {
        var reader = new WireReader(answer);
        var code = reader.Int();
        return code == 0
            ? new BackendResult<T>(read(ref reader), null)
            : new BackendResult<T>(null, new BackendError((BackendErrorCode)code, reader.String()));
    }
}
