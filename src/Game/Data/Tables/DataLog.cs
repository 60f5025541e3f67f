namespace Sixfold.Game.Data;

/// <summary>Log lines of the data layer.</summary>
internal static class DataLog
{
    public static void Info(string text) => Console.WriteLine(text);

    public static void Error(string text) => Console.Error.WriteLine(text);
}
