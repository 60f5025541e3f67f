using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Sixfold.Online;
using Sixfold.Online.Backend;

namespace Sixfold.Server.Tests;

public sealed class ServerTrustTests : IDisposable
{
    private static readonly ServerAddress Address = new("friend.example");

    private readonly string folder = Directory.CreateTempSubdirectory("sixfold-trust-").FullName;
    private readonly X509Certificate2 first = Make();
    private readonly X509Certificate2 second = Make();
    private readonly X509Certificate2 third = Make();

    private string File => Path.Combine(folder, "servers");

    public void Dispose()
    {
        first.Dispose();
        second.Dispose();
        third.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_server_with_another_certificate_gets_in_when_the_player_wants_it_and_then_counts_as_never_met()
    {
        // From before devices had keys, and another one beside it that nobody touches.
        System.IO.File.WriteAllLines(File, [$"friend.example:27450 {Name(first)}", "friend.example:274 AB"]);
        var trust = new ServerTrust(Address, File);
        Assert.True(trust.WasKnown && Accepts(trust, first));
        Assert.False(Accepts(trust, second));
        Assert.Equal(Name(second), trust.RefusedFingerprint);

        // A third one has stepped in between while the player compared.
        Assert.False(Accepts(trust, third));
        trust.Accept(Name(second));
        Assert.False(Accepts(trust, third));
        Assert.True(Accepts(trust, second));
        Assert.Equal((false, null, Name(second)), (trust.WasKnown, trust.RefusedFingerprint, trust.Fingerprint));

        // Nor does a program that was stopped right after it believe more the next time.
        var next = new ServerTrust(Address, File);
        Assert.False(next.WasKnown);
        Assert.True(Accepts(next, second));
        Assert.False(Accepts(next, first));
        Assert.Contains("friend.example:274 AB", System.IO.File.ReadAllLines(File));
    }

    private static bool Accepts(ServerTrust trust, X509Certificate2 certificate) => trust.Accepts(certificate, SslPolicyErrors.RemoteCertificateChainErrors);

    private static string Name(X509Certificate2 certificate) => certificate.GetCertHashString(HashAlgorithmName.SHA256);

    private static X509Certificate2 Make()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        return new CertificateRequest("CN=Sixfold", key, HashAlgorithmName.SHA256).CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
    }
}
