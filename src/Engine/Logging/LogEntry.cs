namespace Sixfold.Engine;

/// <summary>One line of the log. <see cref="Text"/> may hold colour tags such as <c>&lt;color=#FF0000&gt;</c>.</summary>
public readonly record struct LogEntry(DateTime Utc, LogLevel Level, string Text, string? Stack);
