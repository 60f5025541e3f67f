using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Game.Core;

/// <summary>Keeps a text under a password: AES-256 in GCM mode, with a fresh salt and nonce each time. Only for whoever builds on the game.</summary>
public static class CryptoTool
{
    private const int Iterations = 200_000;
    private const int SaltSize = 16;
    private const int NonceSize = 12;
    private const int TagSize = 16;

    /// <summary>Base64 of salt, nonce, tag and cipher text.</summary>
    public static string Encrypt(string value, string password)
    {
        var plain = Encoding.UTF8.GetBytes(value);
        var sealedText = new byte[SaltSize + NonceSize + TagSize + plain.Length];
        var (salt, nonce, tag, cipher) = Parts(sealedText);
        RandomNumberGenerator.Fill(salt.Span);
        RandomNumberGenerator.Fill(nonce.Span);
        using var aes = new AesGcm(KeyOf(password, salt.Span), TagSize);
        aes.Encrypt(nonce.Span, plain, cipher.Span, tag.Span);
        return Convert.ToBase64String(sealedText);
    }

    /// <summary>Empty when the password is wrong or the text was changed. What is no Base64 fails.</summary>
    public static string Decrypt(string value, string password)
    {
        var sealedText = Convert.FromBase64String(value);
        if (sealedText.Length < SaltSize + NonceSize + TagSize)
            return "";
        var (salt, nonce, tag, cipher) = Parts(sealedText);
        var plain = new byte[cipher.Length];
        using var aes = new AesGcm(KeyOf(password, salt.Span), TagSize);
        try
        {
            aes.Decrypt(nonce.Span, cipher.Span, tag.Span, plain);
        }
        catch (AuthenticationTagMismatchException)
        {
            return "";
        }
        return Encoding.UTF8.GetString(plain);
    }

    private static (Memory<byte> Salt, Memory<byte> Nonce, Memory<byte> Tag, Memory<byte> Cipher) Parts(Memory<byte> whole) =>
        (whole[..SaltSize], whole.Slice(SaltSize, NonceSize), whole.Slice(SaltSize + NonceSize, TagSize), whole[(SaltSize + NonceSize + TagSize)..]);

    private static byte[] KeyOf(string password, ReadOnlySpan<byte> salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, Iterations, HashAlgorithmName.SHA256, 32);
}
