namespace Sixfold.Engine;

/// <summary>The program's log. Safe to call from any thread.</summary>
public static class Log
{
    private static readonly Lock Gate = new();
    private static readonly List<Action<LogEntry>> Listeners = [];

    /// <summary>Those that this thread is telling something right now. What they log themselves goes to the others.</summary>
    [ThreadStatic]
    private static List<Action<LogEntry>>? busy;

    /// <summary>Calls the listener for every line from now on, on the thread that logs. Dispose the answer to stop.</summary>
    public static IDisposable Listen(Action<LogEntry> listener)
    {
        lock (Gate)
            Listeners.Add(listener);
        return new Subscription(listener);
    }

    public static void Info(string text) => Write(LogLevel.Info, text, null);

    public static void Warning(string text) => Write(LogLevel.Warning, text, null);

    public static void Error(string text) => Write(LogLevel.Error, text, null);

    /// <summary>An error that ended one call only; says where.</summary>
    public static void Exception(Exception error, string where)
    {
        // Of a method that content named, its own error tells more than that the call failed.
        if (error is System.Reflection.TargetInvocationException { InnerException: { } cause })
            error = cause;
        Write(LogLevel.Error, $"{error.GetType().Name} in {where}: {error.Message}", error.ToString());
    }

    internal static void Exception(Exception error, Component? component, string? hook = null) =>
        Exception(error, hook is null ? $"{component}" : $"{component}, {hook}");

    private static void Write(LogLevel level, string text, string? stack)
    {
        var entry = new LogEntry(DateTime.UtcNow, level, text, stack);
        Action<LogEntry>[] listeners;
        lock (Gate)
            listeners = [.. Listeners];
        busy ??= [];
        foreach (var listener in listeners)
        {
            if (busy.Contains(listener))
                continue;
            busy.Add(listener);
            try
            {
                listener(entry);
            }
            catch (Exception)
            {
                // A listener that fails can't be reported to the listeners.
            }
            busy.Remove(listener);
        }
    }

    private sealed class Subscription(Action<LogEntry> listener) : IDisposable
    {
        public void Dispose()
        {
            lock (Gate)
                Listeners.Remove(listener);
        }
    }
}
