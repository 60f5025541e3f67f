using System.Security.Cryptography;
using System.Text;
using Sixfold.Engine;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Core;

/// <summary>
/// The secrets by which servers and files know the player of this device, made at the first start. They lie in a file of their own that
/// only the player's user account can read, apart from everything that a reset clears.
/// </summary>
/// <param name="Id">Ties the player's files to this device and never leaves it.</param>
/// <param name="Key">Proves to servers who the player is.</param>
/// <param name="IsFormerLogin">The id is the login on servers from before devices had keys.</param>
public sealed record DeviceIdentity(string Id, DeviceKey Key, bool IsFormerLogin = false)
{
    private const string FileName = "device";
    private const string FormerMark = "former";
    private const string OwnMark = "own";

    public static DeviceIdentity Make() => Make(Guid.NewGuid().ToString("N"));

    public static DeviceIdentity Make(string id) => new(id, DeviceKey.Make());

    /// <param name="folder">Null gives a new one each time.</param>
    public static DeviceIdentity Read(string? folder)
    {
        if (folder is null)
            return Make();
        var path = Path.Combine(folder, FileName);
        if (ReadFrom(path) is { } known)
            return known;
        if (ReadFrom(SafeFile.LastGood(path)) is { } older)
        {
            Log.Error("The device file is damaged; its last good copy takes its place.");
            if (File.Exists(path))
                SafeFile.SetAside(path);
            Write(path, older);
            return older;
        }
        // When file and copy hold different former ids, the copy's counts: it hasn't been written since the first start.
        var former = ReadFormer(SafeFile.LastGood(path)) ?? ReadFormer(path);
        var made = former is null ? Make() : new DeviceIdentity(former, DeviceKey.Make(), IsFormerLogin: true);
        // Written twice, so that a good copy exists from the first start on.
        Write(path, made);
        Write(path, made);
        return made;
    }

    /// <summary>Keeps the secrets out of logs.</summary>
    public override string ToString() => nameof(DeviceIdentity);

    private static DeviceIdentity? ReadFrom(string path) =>
        File.Exists(path) && ReadText(path).Split(' ') is [var id, var mark and (FormerMark or OwnMark), var key, var sum]
        && Sum($"{id} {mark} {key}") == sum && DeviceKey.Read(key) is { } pair
            ? new DeviceIdentity(id, pair, mark == FormerMark)
            : null;

    /// <summary>The file as it was before devices had keys.</summary>
    private static string? ReadFormer(string path) =>
        File.Exists(path) && Guid.TryParseExact(ReadText(path), "N", out var id) ? id.ToString("N") : null;

    private static string ReadText(string path) => Encoding.UTF8.GetString(SafeFile.Read(path)).Trim();

    private static void Write(string path, DeviceIdentity device)
    {
        var text = $"{device.Id} {(device.IsFormerLogin ? FormerMark : OwnMark)} {device.Key.ToSecretText()}";
        SafeFile.Write(path, Encoding.ASCII.GetBytes($"{text} {Sum(text)}"), isPrivate: true);
    }

    /// <summary>A checksum that shows any change to the text.</summary>
    private static string Sum(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..16];
}
