using System.Globalization;

namespace Sixfold.Game.Core;

/// <summary>Reads the single values that options send. What is no such value is passed over.</summary>
internal static class NotificationValues
{
    public static bool TryGetNumber(this NotificationParams? sent, out float value) => TryConvert(sent, Convert.ToSingle, out value);

    public static bool TryGetFlag(this NotificationParams? sent, out bool value) => TryConvert(sent, Convert.ToBoolean, out value);

    private static bool TryConvert<T>(NotificationParams? sent, Func<object, IFormatProvider, T> convert, out T value) where T : struct
    {
        value = default;
        if (sent?.GetData is not { } data)
            return false;
        try
        {
            value = convert(data, CultureInfo.InvariantCulture);
            return true;
        }
        catch (Exception error) when (error is FormatException or InvalidCastException or OverflowException)
        {
            return false;
        }
    }
}
