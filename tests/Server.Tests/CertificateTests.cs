using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Sixfold.Online.Backend;

namespace Sixfold.Server.Tests;

public sealed class CertificateTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("sixfold-certificate-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Neither_side_asks_the_network_who_signed_the_certificate()
    {
        using var signer = new TcpListener(IPAddress.Loopback, 0);
        signer.Start();
        var file = Path.Combine(folder, "host.pfx");
        await File.WriteAllBytesAsync(file, Make(signedAt: $"http://{signer.LocalEndpoint}/signer.cer"));
        await using var server = await GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0, CertificateFile = file });
        using var client = new BackendClient(server.BackendAddress);
        TestServer.Ask<LoginAnswer>(client, done => client.LoginWithDevice(TestServer.Device("certificate"), create: true, done));
        Assert.False(signer.Pending());
    }

    /// <summary>A certificate whose signer is unknown here, and can be fetched where it says.</summary>
    private static byte[] Make(string signedAt)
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
        using var whole = signed.CopyWithPrivateKey(key);
        return whole.Export(X509ContentType.Pkcs12);
    }
}
