using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Sixfold.Online.Backend;

/// <summary>
/// Decides whether the server is the one meant, before any secret is sent. Good is a certificate that an authority vouches for, the one
/// whose fingerprint the address names, or the one that this server showed the first time. A server on this machine is always good, since
/// nothing can be in between.
/// </summary>
internal sealed class ServerTrust
{
    /// <summary>Marks the servers that were met since devices have keys. The others may know the player by the older id.</summary>
    private const string MetByKey = "key";

    private readonly ServerAddress server;
    private readonly string? knownServers;
    private string named;
    private string? seen;

    public ServerTrust(ServerAddress server, string? knownServers)
    {
        this.server = server;
        this.knownServers = knownServers;
        named = server.Fingerprint;
        WasKnown = server.IsOnThisMachine || ReadKnown() is [_, _];
    }

    /// <summary>On this machine, or met before devices had keys.</summary>
    public bool WasKnown { get; private set; }

    /// <summary>Of the certificate that was accepted last; blank before.</summary>
    public string Fingerprint { get; private set; } = "";

    /// <summary>Of the certificate that was refused last; null once one is accepted.</summary>
    public string? RefusedFingerprint { get; private set; }

    public bool Accepts(X509Certificate? certificate, SslPolicyErrors errors)
    {
        if (certificate is null)
            return false;

        var fingerprint = certificate.GetCertHashString(HashAlgorithmName.SHA256);
        var isAccepted = Accepts(fingerprint, errors);
        if (isAccepted)
            Fingerprint = fingerprint;

        RefusedFingerprint = isAccepted ? null : fingerprint;
        return isAccepted;
    }

    /// <summary>The player takes the server that shows this certificate for a new one, which has no claim to anything that the former one knew.</summary>
    /// <param name="fingerprint">That the player has seen. Another server may have been refused since.</param>
    public void Accept(string fingerprint)
    {
        WasKnown = false;
        if (RefusedFingerprint == fingerprint)
            RefusedFingerprint = null;

        if (named.Length > 0)
            named = fingerprint;
        else
            seen = Remember(fingerprint);
    }

    private bool Accepts(string fingerprint, SslPolicyErrors errors)
    {
        if (named.Length > 0)
            return fingerprint.Equals(named, StringComparison.OrdinalIgnoreCase);

        if (errors == SslPolicyErrors.None || server.IsOnThisMachine)
            return true;

        seen ??= ReadKnown()?[1] ?? Remember(fingerprint);
        return fingerprint == seen;
    }

    /// <summary>The words of this server's line.</summary>
    private string[]? ReadKnown() => ReadLines().Select(static line => line.Split(' ')).FirstOrDefault(parts => parts.Length > 1 && parts[0] == server.StoredPlace);

    private string[] ReadLines()
    {
        string[] lines = [];
        if (File.Exists(knownServers))
            HeldFile.Insist(() => lines = File.ReadAllLines(knownServers));
        return lines;
    }

    private string Remember(string fingerprint)
    {
        if (knownServers is null)
            return fingerprint;

        try
        {
            var draft = knownServers + ".new";
            File.WriteAllLines(draft, [.. ReadLines().Where(line => !line.StartsWith(server.StoredPlace + ' ', StringComparison.Ordinal)), $"{server.StoredPlace} {fingerprint} {MetByKey}"]);
            HeldFile.Insist(() => File.Move(draft, knownServers, overwrite: true));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // A full disk must not keep the player from playing. The fingerprint is then remembered only until the program ends.
        }

        return fingerprint;
    }
}
