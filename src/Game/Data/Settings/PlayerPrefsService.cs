using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IPlayerPrefsService"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>World.Preferences</c>.</remarks>
[InjectionAlias(typeof(IPlayerPrefsService))]
public sealed class PlayerPrefsService : Service, IPlayerPrefsService
{
    private Preferences Store => World.Preferences;

    public bool HasKey(string key) => Store.HasKey(key);

    public void Save() => Store.Save();

    // The store gives back the fallback for a value of another kind, so two fallbacks tell the kinds apart.
    public object? GetValue(string key, object? defaultValue)
    {
        if (!HasKey(key))
            return defaultValue;
        if (Store.GetString(key, "a") == Store.GetString(key, "b"))
            return Store.GetString(key);
        return Store.GetInt(key, 1) == Store.GetInt(key, 2) ? (object)Store.GetInt(key) : Store.GetFloat(key);
    }

    public float GetFloat(string key, float defaultValue) => Store.GetFloat(key, defaultValue);

    public int GetInt(string key, int defaultValue) => Store.GetInt(key, defaultValue);

    public string GetString(string key, string defaultValue) => Store.GetString(key, defaultValue);

    public void SetFloat(string key, float value) => Store.SetFloat(key, value);

    public void SetInt(string key, int value) => Store.SetInt(key, value);

    public void SetString(string key, string value) => Store.SetString(key, value);

    public bool GetBool(string key, bool defaultValue) => GetInt(key, defaultValue ? 1 : 0) != 0;

    public void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    public bool SetField(string key, ref bool field, bool value) => SetField(ref field, value, () => SetBool(key, value));

    public bool SetField(string key, ref int field, int value) => SetField(ref field, value, () => SetInt(key, value));

    public bool SetField(string key, ref float field, float value) => SetField(ref field, value, () => SetFloat(key, value));

    public bool SetField(string key, ref string field, string value) => SetField(ref field, value, () => SetString(key, value));

    public void DeleteAll() => Store.DeleteAll();

    public void DeleteKey(string key) => Store.Delete(key);

    private static bool SetField<T>(ref T field, T value, Action store) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return false;

        field = value;
        store();
        return true;
    }
}
