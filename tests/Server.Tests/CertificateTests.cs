using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Sixfold.Online;
using Sixfold.Online.Backend;

namespace Sixfold.Server.Tests;

public sealed class CertificateTests
{
    [Fact]
    public async Task A_player_does_not_wait_for_the_network_to_tell_who_signed_the_certificate()
    {
        using var signer = Listen();
        using var server = Listen();
        using var certificate = Make(signedAt: $"http://{signer.LocalEndpoint}/signer.cer");
        var greeting = Task.Run(async () =>
        {
            using var line = await server.AcceptTcpClientAsync();
            await using var stream = new SslStream(line.GetStream());
            await stream.AuthenticateAsServerAsync(new SslServerAuthenticationOptions { ServerCertificateContext = SslStreamCertificateContext.Create(certificate, null, offline: true) });
            return await stream.ReadAsync(new byte[100]);
        });
        using var client = new BackendClient(new ServerAddress("127.0.0.1", ((IPEndPoint)server.LocalEndpoint).Port));
        client.LoginWithDevice(TestServer.Device("certificate"), create: true, static _ => { });
        Assert.NotEqual(0, await greeting.WaitAsync(TimeSpan.FromSeconds(10)));
        Assert.False(signer.Pending());
    }

    private static TcpListener Listen()
    {
        var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return listener;
    }

    /// <summary>A certificate whose signer is unknown here, and can be fetched where it says.</summary>
    private static X509Certificate2 Make(string signedAt)
    {
        var (from, until) = (DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        using var signersKey = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var signer = new CertificateRequest("CN=Signer", signersKey, HashAlgorithmName.SHA256);
        signer.CertificateExtensions.Add(new X509BasicConstraintsExtension(true, false, 0, true));
        using var signers = signer.CreateSelfSigned(from, until);

        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Host", key, HashAlgorithmName.SHA256);
        request.CertificateExtensions.Add(new X509AuthorityInformationAccessExtension(null, [signedAt]));
        using var signed = request.Create(signers, from, until, [1, 2, 3]);
        return signed.CopyWithPrivateKey(key);
    }
}
