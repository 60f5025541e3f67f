using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Every item template of the match, held in memory while the player's option asks for it.</summary>
public sealed class GlobalItemContainer : DataAsset
{
    private static readonly HeldDataSet<GlobalItemContainer> instance = new("Settings/DataSets/GlobalItemContainer");

    [NotAuthored] public SceneObject[] items = [];

    /// <summary>Null until it is preloaded.</summary>
    public static GlobalItemContainer? Instance => instance.Asset;

    public static IEnumerator PreloadContainer() => instance.Preload();

    public static void Flush() => instance.Flush();

    /// <summary>Letter case doesn't matter.</summary>
    public SceneObject? GetItemByName(string name) =>
        Array.Find(items, item => item.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public void AddFoundItems(SceneObject[] found_items) => items = found_items;

    // What belongs in it is what the catalogue names, so the two can't drift apart.
    protected override void OnLoaded() => AddFoundItems(DBManager.weaponTable
        .Where(weapon => weapon.weaponPrefab.Length > 0)
        .Select(weapon => ItemTemplates.Find(weapon.weaponPrefab))
        .OfType<SceneObject>()
        .ToArray());
}
