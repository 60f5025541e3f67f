/*
 * Gives the look of armour at a durability percentage, as a band's entry or a blended colour.
 */
using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed class DurabilityLevelsData : DataAsset
{
    public Color minColor, maxColor;

    /// <summary>Together they cover 0 to 100. At a shared edge the first holds.</summary>
    public DurabilityLevelData[] data = [];

    public static DurabilityLevelsData Instance => DataSet.Load<DurabilityLevelsData>("Settings/DataSets/DurabilityLevelsData");

    /// <summary>
    /// Null when no band contains the value.
    /// </summary>
    public DurabilityLevelData? GetLevelByPercent(float percent) =>
        Array.Find(data, level => level.minPercent <= percent && percent <= level.maxPercent);

    /// <summary>
    /// Takes 0 to 100, not a fraction: 25 becomes 0.25, a quarter of the way to maxColor.
    /// </summary>
    public Color GetColorByPercent(float percent) => Color.Lerp(minColor, maxColor, percent / 100);
}
