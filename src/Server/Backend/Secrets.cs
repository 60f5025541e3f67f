using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Server.Backend;

/// <summary>
/// Signs tokens that clients bring back later, for sessions and finished sign-ins, so that the server needn't store them. The key stays in
/// the data folder; a second server with a copy of it accepts the same tokens.
/// </summary>
internal sealed class Secrets(byte[] key)
{
    public const int KeySize = 32;

    public byte[] Key { get; } = key;

    /// <summary>Reads the server's key, or draws one at the first start.</summary>
    public static Secrets Load(string path)
    {
        if (File.Exists(path) && File.ReadAllBytes(path) is { Length: KeySize } stored)
            return new Secrets(stored);

        var drawn = RandomNumberGenerator.GetBytes(KeySize);
        PrivateFile.Write(path, drawn);
        return new Secrets(drawn);
    }

    /// <param name="purpose">What the token is for. It is refused for anything else.</param>
    /// <param name="content">Must not contain '.'.</param>
    public string Seal(string purpose, string content, TimeSpan lifetime)
    {
        var expiry = DateTimeOffset.UtcNow.Add(lifetime).ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);
        return $"{content}.{expiry}.{Sign(purpose, content, expiry)}";
    }

    /// <summary>The token's content, or null when the signature is wrong or the token has run out.</summary>
    public string? Open(string purpose, string? sealedText)
    {
        if (sealedText?.Split('.') is not [var content, var expiry, var signature]
            || !CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(signature), Encoding.UTF8.GetBytes(Sign(purpose, content, expiry))))
            return null;

        return long.Parse(expiry, CultureInfo.InvariantCulture) >= DateTimeOffset.UtcNow.ToUnixTimeSeconds() ? content : null;
    }

    /// <summary>For secret ids that are too long to be guessed.</summary>
    public static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    /// <summary>For passwords that people choose.</summary>
    public static byte[] HashPassword(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, 210_000, HashAlgorithmName.SHA256, 32);

    private string Sign(string purpose, string content, string expiry) =>
        Convert.ToHexString(HMACSHA256.HashData(Key, Encoding.UTF8.GetBytes($"{purpose}\n{expiry}\n{content}")));
}
