using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using System.Text.Unicode;

namespace Sixfold.Game.Social;

/// <summary>Reads the fields of a chat message, each of which ends with a colon. What another player sent may be anything.</summary>
public ref struct ChatMessageReader(string? text)
{
    public const char Delimiter = ':';

    /// <summary>Stands for a colon inside a text.</summary>
    public const char ColonInText = '\u001f';

    private string? rest = text;

    /// <summary>What hasn't been read; null when nothing follows.</summary>
    public readonly string? Rest => rest;

    /// <summary>Takes the text before the first delimiter away from the message, which is null after the last one.</summary>
    /// <returns>False when there is no delimiter; the message stays as it is.</returns>
    public static bool ParseMessageBlock(char delimiter, ref string? message, [NotNullWhen(true)] out string? key)
    {
        var end = message?.IndexOf(delimiter) ?? -1;
        key = end < 0 ? null : message![..end];
        if (end >= 0)
            message = end + 1 < message!.Length ? message[(end + 1)..] : null;
        return end >= 0;
    }

    public bool Int(out int value)
    {
        value = 0;
        return ParseMessageBlock(Delimiter, ref rest, out var block) && int.TryParse(block, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }

    public bool Flag(out bool value)
    {
        var isThere = Int(out var number);
        value = number == 1;
        return isThere;
    }

    /// <summary>One of those that the enumeration has.</summary>
    public bool Value<T>(out T value) where T : struct, Enum
    {
        value = default;
        if (!Int(out var number) || !Enum.IsDefined(typeof(T), number))
            return false;
        value = (T)Enum.ToObject(typeof(T), number);
        return true;
    }

    /// <summary>A text that must say something.</summary>
    public bool Text([NotNullWhen(true)] out string? value) => !string.IsNullOrWhiteSpace(value = Text());

    /// <summary>Null when it is missing.</summary>
    public string? Text() => ParseMessageBlock(Delimiter, ref rest, out var block) ? block.Replace(ColonInText, Delimiter) : null;

    /// <summary>The sender's name, which travels in a form of its own.</summary>
    public bool Name([NotNullWhen(true)] out string? name)
    {
        name = null;
        if (!Text(out var encoded))
            return false;
        var bytes = new byte[encoded.Length];
        if (!Convert.TryFromBase64String(encoded, bytes, out var length) || !Utf8.IsValid(bytes.AsSpan(0, length)))
            return false;
        name = OthersWords.Name(Encoding.UTF8.GetString(bytes, 0, length));
        return !string.IsNullOrWhiteSpace(name);
    }
}
