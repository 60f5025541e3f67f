namespace Sixfold.Game.Core;

/// <summary>A day written in content as numbers. What no calendar has becomes the nearest day that it has.</summary>
public sealed class UDateTime
{
    public int day = 1;
    public int month = 1;
    public int year = 1;

    /// <summary>Kept for whoever edits the file; the value begins at midnight.</summary>
    public int hours;

    public int minutes;
    public int seconds;

    /// <summary>The date that it was made from, to the moment; null when content wrote the numbers.</summary>
    private DateTime? dateTime;

    public DateTime Value => dateTime ?? Midnight;

    private DateTime Midnight
    {
        get
        {
            var inYear = Math.Clamp(year, 1, 9999);
            var inMonth = Math.Clamp(month, 1, 12);
            return new DateTime(inYear, inMonth, Math.Clamp(day, 1, DateTime.DaysInMonth(inYear, inMonth)));
        }
    }

    public static implicit operator DateTime(UDateTime date) => date.Value;

    public static implicit operator UDateTime(DateTime date) => new() { day = date.Day, month = date.Month, year = date.Year, dateTime = date };
}
