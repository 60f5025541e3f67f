using System.Text.Json;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>A profile as the backend keeps it.</summary>
/// <param name="Bytes">What <see cref="UserDBManager.SaveToBytes"/> gave.</param>
/// <param name="User">The player's record in it, by which copies are compared. It belongs to no table.</param>
/// <param name="Signature">By the device that wrote it; empty for copies from before they were signed.</param>
internal sealed record ProfileCopy(byte[] Bytes, UserRecord User, byte[] Signature)
{
    public static string Write(byte[] bytes, DeviceKey device) => $"{Convert.ToBase64String(bytes)}.{Convert.ToBase64String(device.SignKept(bytes))}";

    /// <exception cref="FormatException">This is no Base64.</exception>
    /// <exception cref="InvalidDataException">This is no gzip.</exception>
    /// <exception cref="JsonException">This is no profile.</exception>
    public static ProfileCopy Read(string text)
    {
        var parts = text.Split('.', 2);
        var bytes = Convert.FromBase64String(parts[0]);
        using var body = JsonDocument.Parse(Gzip.Unpack(bytes));
        if (body.RootElement.ValueKind != JsonValueKind.Object || !body.RootElement.TryGetProperty("User", out var users)
            || UserDBManager.user.ReadJSON(users).Find(record => record.id == UserTable.PlayerRecordId) is not UserRecord user)
            throw new JsonException("The profile has no player.");

        return new ProfileCopy(bytes, user, parts.Length > 1 ? Convert.FromBase64String(parts[1]) : []);
    }
}
