using System.Globalization;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <inheritdoc cref="IStorageService"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>World.Preferences</c>.</remarks>
public sealed class StorageService : IStorageService
{
    public const string YES_BOOL = "1";
    public const string NO_BOOL = "0";

    private static Preferences Store => World.Current.Preferences;

    public void Set(string id, string value) => Store.SetString(id, value);

    public void SetBool(string id, bool value) => Set(id, value ? YES_BOOL : NO_BOOL);

    public void SetInt(string id, int value) => Store.SetInt(id, value);

    public void SetFloat(string id, float value) => Set(id, value.ToString(CultureInfo.InvariantCulture));

    public string Get(string id) => Store.GetString(id);

    public int GetInt(string id) => Store.GetInt(id);

    public float GetFloat(string id) => Get(id).ParseFloat();

    public bool GetBool(string id) => Get(id) == YES_BOOL;

    public void Remove(string id) => Store.Delete(id);

    public bool Exists(string id) => Store.HasKey(id);

    public void Save() => Store.Save();
}
