/*
 * Holds one row of armour wear, which its table finds by itemID; a currentDurability of 0 means
 * broken.
 */
namespace Sixfold.Game.Data;

/// <summary>How worn an armour piece is.</summary>
public sealed class UserItemsDurabilityRecord : WriteableDBRecord
{
    [DBField("itemID", 0, true, "0", true)] public int itemID;
    [DBField("currentDurability", 0, true, "0", true)] public int currentDurability;
    [DBField("maxDurability", 0, true, "0", true)] public int maxDurability;
}
