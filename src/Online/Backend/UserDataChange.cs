using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Online.Backend;

/// <summary>A new value for one of the own player's keys.</summary>
/// <param name="Value">Blank takes it away.</param>
/// <param name="Former">Names the value that it may take the place of, by <see cref="NameOf"/>. Null for any.</param>
/// <param name="IsPublic">Other players may read it.</param>
public sealed record UserDataChange(string Key, string Value, string? Former = null, bool IsPublic = false)
{
    /// <summary>Blank for a value that is blank or missing.</summary>
    public static string NameOf(string? value) => string.IsNullOrEmpty(value) ? "" : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(value)));
}
