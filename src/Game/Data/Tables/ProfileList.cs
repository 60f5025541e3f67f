using System.Text.Json;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// A list that the player's record keeps as JSON in one of its text fields. It is read again whenever that text was
/// changed by somebody else, so a restored profile shows at once.
/// </summary>
internal sealed class ProfileList<T>(Func<UserRecord, string?> textOf) where T : class, new()
{
    private static readonly JsonSerializerOptions Json = new() { IncludeFields = true };

    private string? source;
    private T value = new();

    /// <summary>Changes to it count at once and last when the caller stores <see cref="ToJson"/> in the record.</summary>
    public T Value
    {
        get
        {
            var text = (UserDBManager.user is { } table ? textOf(table.Current) : null) ?? "";
            if (text != source)
            {
                source = text;
                value = Parse(text);
            }

            return value;
        }
    }

    /// <summary>The list as the caller stores it in the record next.</summary>
    public string ToJson() => source = JsonSerializer.Serialize(Value, Json);

    private static T Parse(string text)
    {
        if (text.Length == 0)
            return new T();

        try
        {
            return JsonSerializer.Deserialize<T>(text, Json) ?? new T();
        }
        catch (JsonException error)
        {
            Log.Exception(error, $"the player's {typeof(T).Name}");
            return new T();
        }
    }
}
