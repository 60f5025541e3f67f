using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Sixfold.Server;

/// <summary>What clients know the server by. It outlives restarts, because they refuse a server that changes it.</summary>
internal static class ServerCertificate
{
    public static X509Certificate2 Load(GameServerOptions options)
    {
        if (options.CertificateFile is { } configured)
            return X509CertificateLoader.LoadPkcs12FromFile(configured, options.CertificatePassword);

        var path = Path.Combine(options.DataFolder, "certificate.pfx");
        if (!File.Exists(path))
            PrivateFile.Write(path, Make());

        return X509CertificateLoader.LoadPkcs12FromFile(path, null);
    }

    private static byte[] Make()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Sixfold", key, HashAlgorithmName.SHA256);
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddYears(50));
        return certificate.Export(X509ContentType.Pkcs12);
    }
}
