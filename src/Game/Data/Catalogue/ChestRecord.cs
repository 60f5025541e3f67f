using System.Globalization;

namespace Sixfold.Game.Data;

/// <summary>A case and what it may hold.</summary>
public sealed class ChestRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;

    /// <summary>Name of its model below <see cref="ChestTable.CaseObjectDirectory"/>.</summary>
    [DBField("chestPrefab")] public string chestPrefab = "";

    /// <summary>Full path of its picture; may be empty.</summary>
    [DBField("chestIcon")] public string chestIcon = "";

    [DBField("chestType")] public int chestType;
    [DBField("itemIdsList")] public string itemIdsList = "";
    [DBField("itemsCountList")] public string itemsCountList = "";
    [DBField("rouletteWeightList")] public string rouletteWeightList = "";
    [DBField("dropWeightList")] public string dropChanceList = "";
    [DBField("iconPaths")] public string iconPathList = "";

    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? item;

    public ChestType ChestType => (ChestType)chestType;

    /// <summary>A new list, as long as the shortest of the stored ones.</summary>
    public List<ChestItem> Loot
    {
        get
        {
            var ids = NumberList.Read(itemIdsList);
            var counts = NumberList.Read(itemsCountList);
            var roulette = Weights(rouletteWeightList);
            var chances = Weights(dropChanceList);
            var icons = iconPathList.Split(';');
            var length = new[] { ids.Count, counts.Count, roulette.Count, chances.Count, icons.Length }.Min();
            return Enumerable.Range(0, length)
                .Select(i => new ChestItem(ids[i], counts[i], icons[i], roulette[i], chances[i]))
                .ToList();
        }
    }

    private static List<float> Weights(string text)
    {
        var weights = new List<float>();
        foreach (var part in text.Split(';'))
        {
            if (float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out var weight))
                weights.Add(weight);
        }

        return weights;
    }
}
