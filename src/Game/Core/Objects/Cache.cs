using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Assets found by their own name, wherever they lie. The first of a name keeps it.</summary>
public static class Cache
{
    private static readonly PerWorld<Dictionary<string, Asset>> objects = new(static () => []);

    private static Dictionary<string, Asset> s_Objects => objects.Value;

    /// <summary>The assets of the type at these very paths.</summary>
    public static void Load<T>(params string[] paths) where T : Asset
    {
        foreach (var path in paths)
            if (World.Current.Content.Load<T>(path) is { } asset)
                Add(asset);
    }

    /// <summary>All assets of the type that lie in the folders.</summary>
    public static void LoadFolder<T>(params string[] paths) where T : Asset
    {
        foreach (var path in paths)
            foreach (var asset in World.Current.Content.LoadAll<T>(path))
                Add(asset);
    }

    /// <summary>Null when there is none of this name and type.</summary>
    public static T? GetObject<T>(string name) where T : Asset => s_Objects.GetValueOrDefault(name) is T { IsDestroyed: false } asset ? asset : null;

    public static void Unload(params string[] names)
    {
        foreach (var name in names)
            if (s_Objects.Remove(name, out var asset))
                asset.Destroy();
    }

    private static void Add(Asset asset)
    {
        if (!s_Objects.TryGetValue(asset.Name, out var known) || known.IsDestroyed)
            s_Objects[asset.Name] = asset;
    }
}
