using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A counter that shows a weapon's kills.</summary>
public sealed class StatTrackData
{
    public ItemSetting? Item;
    public Color NumbersColor;

    /// <summary>Shown on one that the player doesn't own.</summary>
    public int DefaultNumbers;
}
