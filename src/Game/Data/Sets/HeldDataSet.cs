using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A data asset that is in memory only from its preload to its flush.</summary>
internal sealed class HeldDataSet<T>(string path) where T : DataAsset
{
    private readonly PerWorld<T?> asset = new();

    /// <summary>Null until it is preloaded.</summary>
    public T? Asset => asset.Value.Exists() ? asset.Value : null;

    public IEnumerator Preload()
    {
        if (Asset is not null)
            yield break;
        var loading = World.Current.Content.LoadLater<T>(path);
        while (!loading.IsDone)
            yield return null;
        asset.Value = loading.Asset;
    }

    public void Flush()
    {
        if (Asset is { } loaded)
            World.Current.Content.Unload(loaded);
        asset.Value = null;
    }
}
