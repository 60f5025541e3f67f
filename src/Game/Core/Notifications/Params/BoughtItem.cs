namespace Sixfold.Game.Core;

/// <param name="itemID">Catalogue id.</param>
/// <param name="count">How many.</param>
public struct BoughtItem(int itemID, int count)
{
    public int itemID = itemID;
    public int count = count;
}
