namespace Sixfold.Game.Data;

/// <summary>A thing that a case may hold.</summary>
public sealed class ChestItem(int itemId, int count, string iconPath, float rouletteWeight, float dropChance)
{
    public int itemId = itemId;
    public int count = count;
    public string iconPath = iconPath;

    /// <summary>How often it rolls by.</summary>
    public float rouletteWeight = rouletteWeight;

    /// <summary>Its weight in the draw.</summary>
    public float dropChance = dropChance;
}
