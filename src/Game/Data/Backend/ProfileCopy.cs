using System.Text.Json;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>A profile as the backend keeps it, and what tells its age.</summary>
/// <param name="Bytes">What <see cref="UserDBManager.SaveToBytes"/> gave.</param>
/// <param name="ProfileId">Of the profile.</param>
/// <param name="Revision">Rises with every change.</param>
/// <param name="Signature">By the device that wrote it; empty for copies from before they were signed.</param>
internal sealed record ProfileCopy(byte[] Bytes, string ProfileId, long Revision, byte[] Signature)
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
            || users.ValueKind != JsonValueKind.Array || users.GetArrayLength() == 0 || users[0].ValueKind != JsonValueKind.Object)
            throw new JsonException("The profile has no player.");

        var user = users[0];
        return new ProfileCopy(
            bytes,
            user.TryGetProperty("profileId", out var id) && id.ValueKind == JsonValueKind.String ? id.GetString()! : "",
            user.TryGetProperty("revision", out var revision) && revision.ValueKind == JsonValueKind.Number && revision.TryGetInt64(out var number) ? number : 0,
            parts.Length > 1 ? Convert.FromBase64String(parts[1]) : []);
    }
}
