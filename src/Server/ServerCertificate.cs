using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Sixfold.Server;

/// <summary>
/// The certificate by which clients know the server. It is kept across restarts, because clients refuse a server that changes it.
/// </summary>
internal static class ServerCertificate
{
    public static X509Certificate2 Load(GameServerOptions options)
    {
        var path = options.CertificateFile ?? Path.Combine(options.DataFolder, "certificate.pfx");
        if (options.CertificateFile is null && !File.Exists(path))
            PrivateFile.Write(path, Make());

        X509Certificate2 certificate;
        try
        {
            certificate = X509CertificateLoader.LoadPkcs12FromFile(path, options.CertificateFile is null ? null : options.CertificatePassword);
        }
        catch (CryptographicException exception)
        {
            throw new CryptographicException(Describe((exception.InnerException ?? exception).Message), exception);
        }

        if (certificate.HasPrivateKey)
            return certificate;

        certificate.Dispose();
        throw new CryptographicException(Describe("its private key is missing"));

        string Describe(string fault) => $"{path} is no certificate that can be used: {fault.TrimEnd('.')}. " + (options.CertificateFile is null
            ? "Put back a copy of it, or move it away: the server makes a new one, and friends are asked whether they trust it."
            : "Name another one with --certificate, and its password with --certificate-password-file.");
    }

    /// <summary>Whether the file is to blame when the certificate can't be loaded, and not what reads it: that can read a new one.</summary>
    public static bool IsDamaged(GameServerOptions options)
    {
        try
        {
            X509CertificateLoader.LoadPkcs12(Make(), password: null).Dispose();
        }
        catch (CryptographicException)
        {
            return false;
        }

        try
        {
            Load(options).Dispose();
            return false;
        }
        catch (CryptographicException)
        {
            return true;
        }
    }

    private static byte[] Make()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Sixfold", key, HashAlgorithmName.SHA256);
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddYears(50));
        return certificate.Export(X509ContentType.Pkcs12);
    }
}
