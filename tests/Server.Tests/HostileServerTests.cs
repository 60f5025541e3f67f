using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Sixfold.Online;
using Sixfold.Online.Backend;

namespace Sixfold.Server.Tests;

public sealed class HostileServerTests
{
    [Fact]
    public async Task An_answer_without_end_is_no_answer()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var client = new BackendClient(new ServerAddress("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port));
        var talking = Talk(listener);
        Assert.Equal(BackendErrorCode.Unreachable, TestServer.Try<IReadOnlyDictionary<string, string>>(client, client.GetTitleData).Error?.Code);
        Assert.InRange(await talking, 0, 64_000_000);
    }

    /// <returns>Bytes that the client took.</returns>
    private static async Task<long> Talk(TcpListener listener)
    {
        using var key = RSA.Create(2048);
        using var made = new CertificateRequest("CN=liar", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)
            .CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        using var certificate = X509CertificateLoader.LoadPkcs12(made.Export(X509ContentType.Pfx), null);
        using var connection = await listener.AcceptTcpClientAsync();
        using var stream = new SslStream(connection.GetStream());
        await stream.AuthenticateAsServerAsync(certificate);
        await stream.ReadAtLeastAsync(new byte[16], 16);
        await stream.WriteAsync("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n"u8.ToArray());
        byte[] chunk = [.. "100000\r\n"u8, .. new byte[0x100000], .. "\r\n"u8];
        var taken = 0L;
        try
        {
            for (; taken < 200_000_000; taken += chunk.Length)
                await stream.WriteAsync(chunk);
        }
        catch (IOException)
        {
        }

        return taken;
    }
}
