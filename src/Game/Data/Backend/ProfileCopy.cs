using System.Text.Json;

namespace Sixfold.Game.Data;

/// <summary>A profile as the backend keeps it, and what tells its age.</summary>
internal sealed record ProfileCopy(byte[] Bytes, string ProfileId, long Revision)
{
    /// <exception cref="FormatException">This is no Base64.</exception>
    /// <exception cref="InvalidDataException">This is no gzip.</exception>
    /// <exception cref="JsonException">This is no profile.</exception>
    public static ProfileCopy Read(string text)
    {
        var bytes = Convert.FromBase64String(text);
        using var body = JsonDocument.Parse(Gzip.Unpack(bytes));
        if (body.RootElement.ValueKind != JsonValueKind.Object || !body.RootElement.TryGetProperty("User", out var users)
            || users.ValueKind != JsonValueKind.Array || users.GetArrayLength() == 0 || users[0].ValueKind != JsonValueKind.Object)
            throw new JsonException("The profile has no player.");

        var user = users[0];
        return new ProfileCopy(
            bytes,
            user.TryGetProperty("profileId", out var id) && id.ValueKind == JsonValueKind.String ? id.GetString()! : "",
            user.TryGetProperty("revision", out var revision) && revision.ValueKind == JsonValueKind.Number && revision.TryGetInt64(out var number) ? number : 0);
    }
}
