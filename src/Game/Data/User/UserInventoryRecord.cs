namespace Sixfold.Game.Data;

/// <summary>How many of an item the player has.</summary>
public sealed class UserInventoryRecord : WriteableDBRecord
{
    [DBField("itemId", 0, true, "0", true)] public int itemId;
    [DBField("itemCount", 0, true, "0", true)] public int itemCount;
}
