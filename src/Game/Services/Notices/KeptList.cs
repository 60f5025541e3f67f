using System.Text.Json;
using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>Lists that outlive the program, as JSON among the preferences.</summary>
internal static class KeptList
{
    /// <summary>Empty when there is none, or none that can be read.</summary>
    public static List<T> Read<T>(string key)
    {
        try
        {
            return World.Current.Preferences.GetString(key) is { Length: > 0 } text ? JsonSerializer.Deserialize<List<T>>(text) ?? [] : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    public static void Write<T>(string key, List<T> list) => World.Current.Preferences.SetString(key, JsonSerializer.Serialize(list));
}
