/*
 * Collects log entries from its making until Dispose, and picks the texts anew at each read, so a
 * list taken earlier doesn't grow.
 */
namespace Sixfold.Engine.Tests;

/// <summary>What is logged on its thread while it lives.</summary>
public sealed class TestLog : IDisposable
{
    private readonly List<LogEntry> entries = [];
    private readonly IDisposable listener;

    public TestLog()
    {
        var thread = Environment.CurrentManagedThreadId;
        listener = Log.Listen(entry =>
        {
            // Entries from other threads are dropped, so that tests running side by side don't
            // find each other's errors.
            if (Environment.CurrentManagedThreadId == thread)
                entries.Add(entry);
        });
    }

    public IReadOnlyList<string> Lines => TextsFrom(LogLevel.Info);

    public IReadOnlyList<string> Errors => TextsFrom(LogLevel.Error);

    public void Dispose() => listener.Dispose();

    private List<string> TextsFrom(LogLevel level) => [.. entries.Where(entry => entry.Level >= level).Select(entry => entry.Text)];
}
