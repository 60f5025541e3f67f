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

    public void SetString(string key, string value) => Set(key, value);

    public bool HasKey(string key) => values.ContainsKey(key);

    public void Delete(string key) => isDirty |= values.Remove(key);

    public void DeleteAll()
    {
        isDirty |= values.Count > 0;
        values.Clear();
    }

    /// <summary>Writes all changes now. A failure is logged; the values stay and are tried again.</summary>
    public void Save()
    {
        if (!isDirty || path is null)
            return;
        var json = new JsonObject();
        foreach (var (key, value) in values.OrderBy(p => p.Key, StringComparer.Ordinal))
            json[key] = value switch
            {
                int number => new JsonObject { ["int"] = number },
                float number => new JsonObject { ["float"] = number },
                _ => new JsonObject { ["text"] = (string)value },
            };
        try
        {
            SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(json));
            isDirty = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences can't be written: {error.Message}");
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
            var read = new Dictionary<string, object>();
            foreach (var (key, node) in JsonNode.Parse(File.ReadAllBytes(from))!.AsObject())
            {
                var (kind, value) = node!.AsObject().Single();
                read[key] = kind switch
                {
                    "int" => value!.GetValue<int>(),
                    "float" => value!.GetValue<float>(),
                    _ => value!.GetValue<string>(),
                };
            }
            foreach (var (key, value) in read)
                values[key] = value;
            return true;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException or IOException or UnauthorizedAccessException or NullReferenceException)
        {
            return false;
        }
    }
}
