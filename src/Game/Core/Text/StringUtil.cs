using System.Globalization;
using System.Runtime.InteropServices;
using System.Security;
using System.Security.Cryptography;
using System.Text;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

public static class StringUtil
{
    private const string RandomCharacters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789@#$%&=_-";

    /// <summary>By powers of 1024.</summary>
    private static readonly string[] SizeSuffixes = ["bytes", "KB", "MB", "GB", "TB", "PB", "EB", "ZB", "YB"];

    public static void CopyToClipboard(string str) => World.Current.Module<InputModule>().Clipboard = str;

    public static string GetStringFromClipboard() => World.Current.Module<InputModule>().Clipboard;

    /// <summary>"1.00 KB".</summary>
    /// <param name="value">In bytes.</param>
    /// <param name="decimalPlaces">0 or more.</param>
    /// <param name="integerForBytes">Below 1000, "999 bytes" without decimals.</param>
    public static string BytesToShortString(long value, int decimalPlaces = 1, bool integerForBytes = true)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(decimalPlaces);
        if (value < 0)
            return "-" + ToShortString(-(decimal)value, 1, integerForBytes: true);
        return ToShortString(value, decimalPlaces, integerForBytes);
    }

    public static string generateRandomString(int length) => RandomNumberGenerator.GetString(RandomCharacters, length);

    /// <summary>"$1,234.50" for USD, "$1,234.50 CAD", "1,234.50 EUR".</summary>
    public static string getFormattedCurrencyString(decimal price, string isoCurrencyCode)
    {
        var amount = price.ToString("N2", CultureInfo.InvariantCulture);
        return isoCurrencyCode switch
        {
            "USD" => $"${amount}",
            "CAD" => $"${amount} CAD",
            _ => $"{amount} {isoCurrencyCode}",
        };
    }

    public static string ToBase64(string text) => ToBase64(Encoding.UTF8.GetBytes(text));

    public static string ToBase64(byte[] bytes) => Convert.ToBase64String(bytes);

    public static string FromBase64(string base64Text) => Encoding.UTF8.GetString(BytesFromBase64(base64Text));

    public static byte[] BytesFromBase64(string base64Text) => Convert.FromBase64String(base64Text);

    public static SecureString Secure(string value)
    {
        var secure = new SecureString();
        foreach (var character in value)
            secure.AppendChar(character);
        return secure;
    }

    public static string Unsecure(SecureString secure)
    {
        var copy = Marshal.SecureStringToGlobalAllocUnicode(secure);
        try
        {
            return Marshal.PtrToStringUni(copy) ?? "";
        }
        finally
        {
            Marshal.ZeroFreeGlobalAllocUnicode(copy);
        }
    }

    private static string ToShortString(decimal value, int decimalPlaces, bool integerForBytes)
    {
        if (value < 1000 && integerForBytes)
            return $"{value.ToString("0", CultureInfo.InvariantCulture)} bytes";
        var power = 0;
        var unit = 1m;
        while (value / unit >= 1024)
            (power, unit) = (power + 1, unit * 1024);
        var size = value / unit;
        if (Math.Round(size, decimalPlaces) >= 1000)
            (power, size) = (power + 1, size / 1024);
        return $"{size.ToString("N" + decimalPlaces, CultureInfo.InvariantCulture)} {SizeSuffixes[power]}";
    }
}
