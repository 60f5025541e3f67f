using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A main and a second colour for each rarity; white for any other value.</summary>
public sealed class RarityColors : DataAsset
{
    public Color common, rare, epic, exotic, polarAurora;

    /// <summary>For outlines and grounds.</summary>
    public Color subCommon, subRare, subEpic, subExotic, subPolarAurora;

    public static RarityColors Instance => DataSet.Load<RarityColors>("Settings/DataSets/RarityColorsData");

    public Color GetColorByType(ItemRarity type) => Pick(type, common, rare, epic, exotic, polarAurora);

    public Color GetSubColorByType(ItemRarity type) => Pick(type, subCommon, subRare, subEpic, subExotic, subPolarAurora);

    private static Color Pick(ItemRarity type, params ReadOnlySpan<Color> colors) =>
        (int)type >= 0 && (int)type < colors.Length ? colors[(int)type] : Color.White;
}
