using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Sixfold.Engine;

/// <summary>
/// Small values kept between starts: one whole number, number or text per key. A value of another kind than asked for
/// counts as absent. Written soon after a change, at <see cref="Save"/> and at the end.
/// </summary>
public sealed class Preferences
{
    private const double SaveAfter = 3;

    private readonly string? path;
    private readonly Dictionary<string, object> values = [];
    private bool isDirty;
    private bool isFailing;
    private double savedAt;

    /// <param name="path">Null keeps everything in memory.</param>
    public Preferences(string? path)
    {
        this.path = path;
        if (path is null)
            return;
        if (Read(path))
            return;
        if (File.Exists(path))
        {
            WasDamaged = isDirty = true;
            Log.Error($"The preferences in {path} can't be read; the last good copy takes their place.");
            SafeFile.SetAside(path);
        }
        Read(SafeFile.LastGood(path));
    }

    /// <summary>The file was broken at the start and older values serve.</summary>
    public bool WasDamaged { get; }

    public int GetInt(string key, int fallback = 0) => values.TryGetValue(key, out var value) && value is int number ? number : fallback;

    public float GetFloat(string key, float fallback = 0) => values.TryGetValue(key, out var value) && value is float number ? number : fallback;

    public string GetString(string key, string fallback = "") => values.TryGetValue(key, out var value) && value is string text ? text : fallback;

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    public void SetString(string key, string? value) => Set(key, value ?? "");

    public bool HasKey(string key) => values.ContainsKey(key);

    public void Delete(string key) => isDirty |= values.Remove(key);

    public void DeleteAll()
    {
        isDirty |= values.Count > 0;
        values.Clear();
    }

    /// <summary>The same values in memory alone.</summary>
    public Preferences Copy()
    {
        var copy = new Preferences(null);
        foreach (var (key, value) in values)
            copy.values[key] = value;
        return copy;
    }

    /// <summary>Writes all changes now. A failure is logged once; the values stay and are tried again.</summary>
    public void Save()
    {
        if (!isDirty || path is null)
            return;
        var json = new JsonObject();
        foreach (var (key, value) in values.OrderBy(p => p.Key, StringComparer.Ordinal))
            json[key] = value switch
            {
                int number => new JsonObject { ["int"] = number },
                // JSON has no number for what isn't finite.
                float number => new JsonObject { ["float"] = float.IsFinite(number) ? number : number.ToString(CultureInfo.InvariantCulture) },
                _ => new JsonObject { ["text"] = (string)value },
            };
        try
        {
            SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(json), isPrivate: true);
            isDirty = isFailing = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!isFailing)
                Log.Error($"The preferences can't be written: {error.Message}");
            isFailing = true;
        }
    }

    internal void SaveNowAndThen(double now)
    {
        if (!isDirty || now - savedAt < SaveAfter)
            return;
        savedAt = now;
        Save();
    }

    private void Set(string key, object value)
    {
        if (values.TryGetValue(key, out var old) && old.Equals(value))
            return;
        values[key] = value;
        isDirty = true;
    }

    private bool Read(string from)
    {
        try
        {
            if (!File.Exists(from))
                return false;
            // One that is only held for a moment isn't damaged.
            using var document = JsonDocument.Parse(SafeFile.Read(from));
            foreach (var entry in document.RootElement.EnumerateObject())
                if (ReadValue(entry.Value) is { } value)
                    values[entry.Name] = value;
            return true;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Null for what this version doesn't know: one strange entry costs only itself.</summary>
    private static object? ReadValue(JsonElement entry)
    {
        if (entry.ValueKind != JsonValueKind.Object)
            return null;
        if (entry.TryGetProperty("int", out var whole))
            return whole.ValueKind == JsonValueKind.Number && whole.TryGetInt32(out var number) ? number : null;
        if (entry.TryGetProperty("float", out var real))
            return float.TryParse(real.ToString(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null;
        return entry.TryGetProperty("text", out var text) && text.ValueKind == JsonValueKind.String ? text.GetString() : null;
    }
}
