using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// Loads the data assets that are reached through a static member of their own class. Content keeps each of them, so
/// the same path gives the same object until it is unloaded, and a missing one is looked for again each time.
/// </summary>
internal static class DataSet
{
    /// <summary>The game ships each of them; only a broken installation gives null.</summary>
    public static T Load<T>(string path) where T : DataAsset => World.Current.Content.Load<T>(path)!;

    /// <summary>Loads in the background and tells how far it is, 0 to 1. A missing asset ends it with an error, below 1.</summary>
    public static IEnumerator Preload<T>(string path, Action<float> tellProgress) where T : DataAsset
    {
        tellProgress(0);
        var loading = World.Current.Content.LoadLater<T>(path);
        while (loading.Progress < 1)
        {
            tellProgress(loading.Progress);
            yield return null;
        }

        if (!loading.Asset.Exists())
            throw new InvalidOperationException($"{typeof(T).Name} not loaded!");
        tellProgress(1);
    }
}
