namespace Sixfold.Game.Core;

/// <summary>
/// Small values under a name, kept between runs once saved.
/// Only for whoever builds on the game, which itself uses <c>World.Preferences</c>.
/// </summary>
public interface IStorageService
{
    void Set(string id, string value);

    void SetBool(string id, bool value);

    void SetInt(string id, int value);

    void SetFloat(string id, float value);

    /// <summary>Empty when missing.</summary>
    string Get(string id);

    /// <summary>0 when missing.</summary>
    int GetInt(string id);

    /// <inheritdoc cref="GetInt"/>
    float GetFloat(string id);

    bool GetBool(string id);

    void Remove(string id);

    bool Exists(string id);

    void Save();
}
