using System.Globalization;

namespace Sixfold.Game.Data;

public sealed partial class UserRecord
{
    /// <summary>Shots left that do double damage.</summary>
    public int DoubleDamageShots
    {
        get => doubleDamageShots;
        set => doubleDamageShots = Math.Max(value, 0);
    }

    private TimeSpan DoubleArmorTimeLeft
    {
        get
        {
            // Never more than was bought, also after the clock was set back.
            var passed = Math.Max(0, DateTime.UtcNow.Ticks - ReadTicks(doubleArmorStartTime, DateTime.MaxValue.Ticks));
            return TimeSpan.FromTicks(ReadTicks(doubleArmorDuration, TimeSpan.MaxValue.Ticks / 4) - passed);
        }
    }

    /// <summary>Begins the booster, or makes a running one last longer. The caller saves.</summary>
    public void StartDoubleArmorBooster(TimeSpan armorDuration, int shotsAmount)
    {
        if (IsDoubleArmorActive())
        {
            doubleArmorDuration = WriteTicks(ReadTicks(doubleArmorDuration, TimeSpan.MaxValue.Ticks / 4) + armorDuration.Ticks);
        }
        else
        {
            doubleArmorStartTime = WriteTicks(DateTime.UtcNow.Ticks);
            doubleArmorDuration = WriteTicks(armorDuration.Ticks);
        }

        DoubleDamageShots += shotsAmount;
    }

    public bool IsDoubleArmorActive() => DoubleArmorTimeLeft > TimeSpan.Zero;

    /// <summary>The time left, with days as hours: a player who buys the booster twice has more than one day.</summary>
    public bool GetDoubleArmorTimeLeft(out int hours, out int minutes, out int seconds)
    {
        var left = DoubleArmorTimeLeft;
        var shown = left > TimeSpan.Zero ? left : TimeSpan.Zero;
        (hours, minutes, seconds) = ((int)shown.TotalHours, shown.Minutes, shown.Seconds);
        return left > TimeSpan.Zero;
    }

    private static long ReadTicks(string? text, long most) =>
        long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var ticks) && ticks <= most ? ticks : 0;

    private static string WriteTicks(long ticks) => ticks.ToString(CultureInfo.InvariantCulture);
}
