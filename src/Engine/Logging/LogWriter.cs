using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Sixfold.Engine;

/// <summary>Writes log lines to a terminal, where colour tags become colours, or to a file, where they vanish.</summary>
public sealed partial class LogWriter : IDisposable
{
    private static readonly Dictionary<string, string> ColourNames = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = "FF5555",
        ["green"] = "55CC55",
        ["blue"] = "6699FF",
        ["yellow"] = "FFDD55",
        ["orange"] = "FFB52E",
        ["cyan"] = "55DDDD",
        ["magenta"] = "DD66DD",
    };

    /// <summary>An error that comes back every frame would fill the disk: from here on only each hundredth is written.</summary>
    private const int ManyRepeats = 20;

    /// <summary>Texts can come from other players, and so can their length and number.</summary>
    private const int LongestText = 4000;

    /// <summary>Letters after which a file is begun anew, so that at most two of them lie on the disk.</summary>
    private const int FullFile = 20_000_000;

    private readonly Lock gate = new();
    private readonly Dictionary<string, int> errors = [];
    private readonly string? path;
    private readonly bool hasColours;
    private readonly bool ownsWriter;
    private readonly IDisposable subscription;
    private TextWriter writer;
    private int written;

    public LogWriter(TextWriter writer, bool hasColours, bool ownsWriter = false)
    {
        this.writer = writer;
        this.hasColours = hasColours;
        this.ownsWriter = ownsWriter;
        subscription = Log.Listen(Write);
    }

    private LogWriter(string path) : this(Begin(path), false, ownsWriter: true) => this.path = path;

    public static LogWriter ToTerminal() => new(Console.Out, !Console.IsOutputRedirected);

    /// <summary>Starts the file anew; the one before is kept as "name.old". A disk that takes no file costs the log, nothing else.</summary>
    public static LogWriter ToFile(string path) => new(path);

    /// <summary>
    /// One line: time, level, text; further lines and the stack follow indented. Texts may come from other players, so nothing
    /// in them steers the terminal or passes for a line of its own.
    /// </summary>
    public static string Format(LogEntry entry, bool hasColours)
    {
        var level = entry.Level switch { LogLevel.Warning => "WARN ", LogLevel.Error => "ERROR", _ => "info " };
        var text = MarkupTag().Replace(Tame(entry.Text), match => hasColours ? TerminalColour(match) : "");
        if (hasColours)
            text += "\e[0m";
        var line = $"{entry.Utc:HH:mm:ss.fff} {level} {text}";
        return entry.Stack is null ? line : $"{line}\n    {Tame(entry.Stack)}";
    }

    /// <summary>The text that the colours are for.</summary>
    public static string WithoutColours(string text) => MarkupTag().Replace(text, "");

    private static string Tame(string text)
    {
        if (text.Length > LongestText)
            text = string.Concat(text.AsSpan(0, LongestText), " …");
        return ControlCharacter().Replace(text, "").Replace("\n", "\n    ");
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
        {
            if (entry.Stack is not null)
            {
                var count = errors[entry.Text] = errors.GetValueOrDefault(entry.Text) + 1;
                if (count > ManyRepeats && count % 100 != 0)
                    return;
                if (count > ManyRepeats)
                    entry = entry with { Text = $"{entry.Text} ({count} times by now)" };
            }
            if (errors.Count > 1000)
                errors.Clear();
            var line = Format(entry, hasColours);
            written += line.Length;
            if (path is not null && written > FullFile)
            {
                writer.Dispose();
                (writer, written) = (Begin(path), 0);
            }
            writer.WriteLine(line);
        }
    }

    private static TextWriter Begin(string path)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            if (File.Exists(path))
                SafeFile.Move(path, path + ".old");
            return new StreamWriter(path, false, new UTF8Encoding(false)) { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"There is no log: {error.Message}");
            return TextWriter.Null;
        }
    }

    private static string TerminalColour(Match tag)
    {
        var colour = tag.Groups["colour"].Value;
        if (!ColourNames.TryGetValue(colour, out var hex))
            hex = colour;
        if (hex.Length < 6 || !int.TryParse(hex.AsSpan(0, 6), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return "\e[0m";
        return $"\e[38;2;{value >> 16};{(value >> 8) & 255};{value & 255}m";
    }

    [GeneratedRegex("</?(color|b|i|size)(=#?(?<colour>[^>]*))?>", RegexOptions.IgnoreCase)]
    private static partial Regex MarkupTag();

    [GeneratedRegex(@"[\p{Cc}-[\n\t]]")]
    private static partial Regex ControlCharacter();
}
