using System.Text.Encodings.Web;
using System.Text.Json;

namespace Sixfold.Game.Services;

/// <summary>How a message to another player travels: as JSON, with its members in this order.</summary>
internal sealed record TitledMessagePattern(string title, string body)
{
    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Null for what is none: others may send anything.</summary>
    public static TitledMessagePattern? Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<TitledMessagePattern>(text) is { title: not null, body: not null } message ? message : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public override string ToString() => JsonSerializer.Serialize(this, Plain);
}
