using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>How armour looks within a band of its durability.</summary>
public sealed class DurabilityLevelData
{
    /// <summary>0 to 100, included.</summary>
    public float minPercent, maxPercent;

    public Color color;
    public Sprite? icon;
}
