namespace Sixfold.Engine.Tests;

/// <summary>What is logged while it lives, also by tests that run beside: look for your own words.</summary>
public sealed class TestLog : IDisposable
{
    private readonly List<LogEntry> entries = [];
    private readonly IDisposable listener;

    public TestLog() => listener = Log.Listen(entry =>
    {
        lock (entries)
            entries.Add(entry);
    });

    public IReadOnlyList<string> Lines => TextsFrom(LogLevel.Info);

    public IReadOnlyList<string> Errors => TextsFrom(LogLevel.Error);

    public void Dispose() => listener.Dispose();

    private List<string> TextsFrom(LogLevel level)
    {
        lock (entries)
            return [.. entries.Where(entry => entry.Level >= level).Select(entry => entry.Text)];
    }
}
