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

    private readonly PerWorld<(string? Source, T Value)> last = new(static () => (null, new T()));

    /// <summary>Changes to it count at once and last when the caller stores <see cref="ToJson"/> in the record.</summary>
    public T Value
    {
        get
        {
            var text = (UserDBManager.user is { } table ? textOf(table.Current) : null) ?? "";
            if (text != last.Value.Source)
                last.Value = (text, Parse(text));
            return last.Value.Value;
        }
    }

    /// <summary>The list as the caller stores it in the record next.</summary>
    public string ToJson()
    {
        var text = JsonSerializer.Serialize(Value, Json);
        last.Value.Source = text;
        return text;
    }

    public static T Parse(string text)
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
