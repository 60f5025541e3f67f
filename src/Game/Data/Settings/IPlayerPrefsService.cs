using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// Small values kept between starts: a whole number, a number or a text per key.
/// Only for whoever builds on the game, which itself uses <c>World.Preferences</c>.
/// </summary>
public interface IPlayerPrefsService : IService
{
    bool HasKey(string key);

    /// <summary>Writes them to disk now.</summary>
    void Save();

    /// <summary>The value as the kind it was stored as.</summary>
    object? GetValue(string key, object? defaultValue);

    float GetFloat(string key, float defaultValue);

    int GetInt(string key, int defaultValue);

    string GetString(string key, string defaultValue);

    void SetFloat(string key, float value);

    void SetInt(string key, int value);

    void SetString(string key, string value);

    /// <summary>True for any whole number but 0.</summary>
    bool GetBool(string key, bool defaultValue);

    void SetBool(string key, bool value);

    /// <summary>Stores the value and sets the field; false when the field held it already.</summary>
    bool SetField(string key, ref bool field, bool value);

    /// <inheritdoc cref="SetField(string, ref bool, bool)"/>
    bool SetField(string key, ref int field, int value);

    /// <inheritdoc cref="SetField(string, ref bool, bool)"/>
    bool SetField(string key, ref float field, float value);

    /// <inheritdoc cref="SetField(string, ref bool, bool)"/>
    bool SetField(string key, ref string field, string value);
}
