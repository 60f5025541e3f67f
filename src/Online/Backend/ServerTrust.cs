using System.Net;
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Sixfold.Online.Backend;

/// <summary>
/// Decides whether the server is the one meant, before any secret is sent. Good is a certificate that an authority vouches for, the one
/// whose fingerprint the address names, or the one that this server showed the first time. On this machine there is nobody in between.
/// </summary>
internal sealed class ServerTrust
{
    private readonly ServerAddress server;
    private readonly string? knownServers;
    private readonly string name;
    private string? seen;

    public ServerTrust(ServerAddress server, string? knownServers)
    {
        this.server = server;
        this.knownServers = knownServers;
        name = $"{server.Host}:{server.Port}";
        WasKnown = IsOnThisMachine || ReadKnown() is not null;
    }

    /// <summary>On this machine, or met before this connection.</summary>
    public bool WasKnown { get; }

    /// <summary>Of the certificate that was accepted last; blank before.</summary>
    public string Fingerprint { get; private set; } = "";

    /// <summary>What the player should know when a server was refused; null while none was.</summary>
    public string? Complaint { get; private set; }

    private bool IsOnThisMachine => server.Host == "localhost" || (IPAddress.TryParse(server.Host, out var address) && IPAddress.IsLoopback(address));

    public bool Accepts(X509Certificate? certificate, SslPolicyErrors errors)
    {
        if (certificate is null)
            return false;

        var fingerprint = certificate.GetCertHashString(HashAlgorithmName.SHA256);
        var isAccepted = Accepts(fingerprint, errors);
        if (isAccepted)
            Fingerprint = fingerprint;

        return isAccepted;
    }

    private bool Accepts(string fingerprint, SslPolicyErrors errors)
    {
        if (server.Fingerprint.Length > 0)
            return fingerprint.Equals(server.Fingerprint, StringComparison.OrdinalIgnoreCase);

        if (errors == SslPolicyErrors.None || IsOnThisMachine)
            return true;

        seen ??= ReadKnown() ?? Remember(fingerprint);
        if (fingerprint == seen)
            return true;

        Complaint = $"{name} shows another certificate than before. If its owner renewed it, remove its line from {knownServers}.";
        return false;
    }

    private string? ReadKnown() => knownServers is null || !File.Exists(knownServers)
        ? null
        : File.ReadLines(knownServers).Select(line => line.Split(' ')).FirstOrDefault(parts => parts.Length == 2 && parts[0] == name)?[1];

    private string Remember(string fingerprint)
    {
        if (knownServers is not null)
            File.AppendAllText(knownServers, $"{name} {fingerprint}\n");

        return fingerprint;
    }
}
