using System.Globalization;

namespace Sixfold.Game.Core;

public static class DateTimeExtensions
{
    private static readonly DateTime _epochStart = DateTime.UnixEpoch;

    /// <summary>Seconds since the year 1, the form in which the databases keep dates. Time zones play no part.</summary>
    public static double TotalSeconds(this DateTime date) => new TimeSpan(date.Ticks).TotalSeconds;

    /// <summary>A UTC date.</summary>
    public static DateTime FromUnixTime(long unixTime) => _epochStart.AddSeconds(unixTime);

    /// <summary>Whole seconds, taking the date's clock reading for UTC.</summary>
    public static long ToUnixTime(this DateTime date) => (date.Ticks - _epochStart.Ticks) / TimeSpan.TicksPerSecond;

    /// <summary>"05:00:59", or "2 DAYS 05:00:59".</summary>
    public static string TimeSpanToString(this TimeSpan span) => span.Days <= 0
        ? string.Format(CultureInfo.InvariantCulture, "{0:00}:{1:00}:{2:00}", span.Hours, span.Minutes, span.Seconds)
        : string.Format(CultureInfo.InvariantCulture, "{0} DAYS {1:00}:{2:00}:{3:00}", span.Days, span.Hours, span.Minutes, span.Seconds);

    public static string TimeSpanToString(int timeSpanInSeconds) => TimeSpan.FromSeconds(timeSpanInSeconds).TimeSpanToString();
}
