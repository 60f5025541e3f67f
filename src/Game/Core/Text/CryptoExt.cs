using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Game.Core;

/// <summary>Short names for texts, such as those of cached files. MD5 protects nothing.</summary>
public static class CryptoExt
{
    /// <summary>32 lower-case hexadecimal digits.</summary>
    public static string CalculateMD5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));

    public static string CalculateMD5Hash(MD5 md5Hash, string input) => Convert.ToHexStringLower(md5Hash.ComputeHash(Encoding.UTF8.GetBytes(input)));

    public static bool VerifyMD5Hash(string input, string hash) => string.Equals(CalculateMD5Hash(input), hash, StringComparison.OrdinalIgnoreCase);

    public static bool VerifyMD5Hash(MD5 md5Hash, string input, string hash) =>
        string.Equals(CalculateMD5Hash(md5Hash, input), hash, StringComparison.OrdinalIgnoreCase);
}
