using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Online.Backend;

/// <summary>
/// Identifies a player: a key pair that never leaves the player's device. Servers know its public half and ask for a signature, so no
/// server can log in to another one in the player's name.
/// </summary>
public sealed class DeviceKey
{
    /// <summary>A signature for a login is none for a text that a server keeps, and the other way round.</summary>
    private const string KeepPurpose = "keep";

    private readonly ECDsa pair;

    private DeviceKey(ECDsa pair)
    {
        this.pair = pair;
        PublicHalf = pair.ExportSubjectPublicKeyInfo();
    }

    internal byte[] PublicHalf { get; }

    public static DeviceKey Make() => new(ECDsa.Create(ECCurve.NamedCurves.nistP256));

    /// <param name="text">What <see cref="ToSecretText"/> gave.</param>
    /// <returns>Null when it is damaged.</returns>
    public static DeviceKey? Read(string text)
    {
        var pair = ECDsa.Create();
        try
        {
            pair.ImportECPrivateKey(Convert.FromBase64String(text), out _);
            return new DeviceKey(pair);
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            pair.Dispose();
            return null;
        }
    }

    /// <summary>Both halves, for the device's own file and nothing else.</summary>
    public string ToSecretText() => Convert.ToBase64String(pair.ExportECPrivateKey());

    /// <summary>For what servers keep for the player and mustn't change.</summary>
    public byte[] SignKept(byte[] content) => Sign(KeepPurpose, Convert.ToHexString(SHA256.HashData(content)), server: "");

    public bool HasSignedKept(byte[] content, byte[] signature) =>
        IsSignedBy(PublicHalf, signature, KeepPurpose, Convert.ToHexString(SHA256.HashData(content)), server: "");

    /// <param name="purpose">What the signature is good for.</param>
    /// <param name="challenge">Drawn by the server for this one time.</param>
    /// <param name="server">The fingerprint of its certificate, so that it can't pass the signature on to another.</param>
    internal byte[] Sign(string purpose, string challenge, string server) => pair.SignData(Message(purpose, challenge, server), HashAlgorithmName.SHA256);

    internal static bool IsSignedBy(byte[] publicHalf, byte[] signature, string purpose, string challenge, string server)
    {
        using var key = ECDsa.Create();
        try
        {
            key.ImportSubjectPublicKeyInfo(publicHalf, out var size);
            return size == publicHalf.Length && key.VerifyData(Message(purpose, challenge, server), signature, HashAlgorithmName.SHA256);
        }
        catch (CryptographicException)
        {
            return false;
        }
    }

    private static byte[] Message(string purpose, string challenge, string server) => Encoding.UTF8.GetBytes($"Sixfold\n{purpose}\n{challenge}\n{server.ToUpperInvariant()}");
}
