using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Online.Wire;

/// <summary>
/// The secret that lets a player into rooms, chat and voice. The server computes it from its own key, so it stores none.
/// Both ends derive a connection's keys from it; the token itself stays off the wire.
/// </summary>
internal sealed class RealtimeToken
{
    private readonly byte[] secret;

    private RealtimeToken(long expiry, byte[] secret)
    {
        Expiry = expiry;
        this.secret = secret;
    }

    /// <summary>Unix seconds, by the server's clock.</summary>
    public long Expiry { get; }

    public static RealtimeToken Issue(ReadOnlySpan<byte> serverKey, string userId, long expiry) =>
        new(expiry, HMACSHA256.HashData(serverKey, Encoding.UTF8.GetBytes($"realtime\n{expiry}\n{userId}")));

    /// <summary>Null when the text is no token.</summary>
    public static RealtimeToken? Parse(string text)
    {
        var dot = text.IndexOf('.');
        if (dot < 0 || !long.TryParse(text.AsSpan(0, dot), NumberStyles.None, CultureInfo.InvariantCulture, out var expiry))
            return null;

        var secret = new byte[32];
        return Convert.TryFromBase64String(text[(dot + 1)..], secret, out var size) && size == secret.Length ? new RealtimeToken(expiry, secret) : null;
    }

    public string ToText() => $"{Expiry.ToString(CultureInfo.InvariantCulture)}.{Convert.ToBase64String(secret)}";

    /// <param name="use">Never the same for two connections.</param>
    public byte[] DeriveKeys(byte[] use, int size) => HKDF.Expand(HashAlgorithmName.SHA256, secret, size, use);
}
