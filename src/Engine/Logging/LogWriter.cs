using System.Text;
using System.Text.RegularExpressions;

namespace Sixfold.Engine;

/// <summary>Writes log lines to a terminal, where colour tags become colours, or to a file, where they vanish.</summary>
public sealed partial class LogWriter : IDisposable
{
    private readonly Lock gate = new();
    private readonly TextWriter writer;
    private readonly bool hasColours;
    private readonly bool ownsWriter;
    private readonly IDisposable subscription;

    public LogWriter(TextWriter writer, bool hasColours, bool ownsWriter = false)
    {
        this.writer = writer;
        this.hasColours = hasColours;
        this.ownsWriter = ownsWriter;
        subscription = Log.Listen(Write);
    }

    public static LogWriter ToTerminal() => new(Console.Out, !Console.IsOutputRedirected);

    /// <summary>Starts the file anew; the one before is kept as "name.old".</summary>
    public static LogWriter ToFile(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        if (File.Exists(path))
            File.Move(path, path + ".old", overwrite: true);
        return new LogWriter(new StreamWriter(path, false, new UTF8Encoding(false)) { AutoFlush = true }, false, ownsWriter: true);
    }

    /// <summary>One line: time, level, text; the stack follows indented.</summary>
    public static string Format(LogEntry entry, bool hasColours)
    {
        var level = entry.Level switch { LogLevel.Warning => "WARN ", LogLevel.Error => "ERROR", _ => "info " };
        var text = ColourTag().Replace(entry.Text, match => hasColours ? TerminalColour(match) : "");
        if (hasColours)
            text += "\e[0m";
        var line = $"{entry.Utc:HH:mm:ss.fff} {level} {text}";
        return entry.Stack is null ? line : $"{line}\n    {entry.Stack.Replace("\n", "\n    ")}";
    }

    public void Dispose()
    {
        subscription.Dispose();
        lock (gate)
        {
            try
            {
                writer.Flush();
                if (ownsWriter)
                    writer.Dispose();
            }
            catch (IOException)
            {
                // A full disk costs the last lines, nothing else.
            }
        }
    }

    private void Write(LogEntry entry)
    {
        lock (gate)
            writer.WriteLine(Format(entry, hasColours));
    }

    private static string TerminalColour(Match tag)
    {
        var hex = tag.Groups["hex"].Value;
        if (hex.Length < 6)
            return "\e[0m";
        var value = Convert.ToInt32(hex[..6], 16);
        return $"\e[38;2;{value >> 16};{(value >> 8) & 255};{value & 255}m";
    }

    [GeneratedRegex("</?color(=#?(?<hex>[0-9A-Fa-f]{6})?[^>]*)?>", RegexOptions.IgnoreCase)]
    private static partial Regex ColourTag();
}
