using Sixfold.Engine;

namespace Sixfold.Game.Core;

public delegate DateTime GetTimeMethod();

/// <summary>
/// The clock, and seconds since 1970. "ms" asks for milliseconds.
/// Only for whoever builds on the game, which itself uses <c>World.Clock</c>.
/// </summary>
public static class TimeUtils
{
    public static readonly DateTime Epoch = DateTime.UnixEpoch;

    private static readonly PerWorld<TimeSpan> serverDelta = new();
    private static readonly PerWorld<int> delta = new();
    private static readonly PerWorld<GetTimeMethod> getTime = new(static () => GetNow);

    /// <summary>How far the server's clock is ahead.</summary>
    public static ref TimeSpan ServerDeltaTime => ref serverDelta.Value;

    /// <summary>Seconds added to every timestamp.</summary>
    public static ref int DeltaTime => ref delta.Value;

    public static ref GetTimeMethod CurrentGetTimeMethod => ref getTime.Value;

    public static DateTime GetNow() => DateTime.UtcNow;

    public static DateTime UtcNow() => CurrentGetTimeMethod().ToUniversalTime();

    public static DateTime Now() => CurrentGetTimeMethod().ToLocalTime();

    public static DateTime GetNowWithAnticheat() => DateTime.Now;

    /// <summary>Local time.</summary>
    public static DateTime GetDateTime(int timestamp) => GetDateTimeUTC(timestamp).ToLocalTime();

    /// <summary>UTC.</summary>
    public static DateTime GetDateTime(double timestamp) => Epoch.AddSeconds(timestamp);

    public static DateTime GetDateTimeUTC(int timestamp) => Epoch.AddSeconds(timestamp);

    /// <summary>Milliseconds have outgrown this type: ask <see cref="GetTimestampDouble"/> for them.</summary>
    public static int GetTimestamp(string type = "") => Whole(GetTimestampDouble(type));

    public static int GetTimestamp(DateTime date) => Whole((date.ToUniversalTime() - Epoch).TotalSeconds + DeltaTime);

    public static double GetTimestampDouble(string type = "") => Since(UtcNow() - Epoch, type);

    /// <inheritdoc cref="GetTimestamp(string)"/>
    public static int GetServerTimestamp(string type = "") => Whole(Since(UtcNow() + ServerDeltaTime - Epoch, type));

    public static long GetServerTimestampLong(string type = "") => (long)Math.Round(Since(UtcNow() + ServerDeltaTime - Epoch, type));

    /// <summary>Seconds since the timestamp.</summary>
    public static float GetDelta(double timestamp) => (float)((UtcNow() - Epoch).TotalSeconds - timestamp + DeltaTime);

    public static bool IsSameDayLocal(DateTime a, DateTime b) => a.ToLocalTime().Date == b.ToLocalTime().Date;

    public static bool IsSameDayLocal(int timestamp, DateTime b) => IsSameDayLocal(GetDateTime(timestamp), b);

    public static bool IsSameDayUTC(DateTime a, DateTime b) => a.ToUniversalTime().Date == b.ToUniversalTime().Date;

    public static bool IsSameDayUTC(int timestamp, DateTime b) => IsSameDayUTC(GetDateTimeUTC(timestamp), b);

    /// <summary>Midnight of the day, but for fractions of a second.</summary>
    public static DateTime ClearTime(DateTime t) => t - new TimeSpan(t.Hour, t.Minute, t.Second);

    /// <summary>1st, 2nd, 3rd, 4th, 11th.</summary>
    public static string OrdinalNumber(int num) => num + (num / 10 % 10 == 1 ? "th" : (num % 10) switch
    {
        1 => "st",
        2 => "nd",
        3 => "rd",
        _ => "th",
    });

    private static double Since(TimeSpan span, string type) => type == "ms" ? span.TotalMilliseconds + DeltaTime * 1000.0 : span.TotalSeconds + DeltaTime;

    private static int Whole(double value) => int.CreateSaturating(Math.Round(value));
}
