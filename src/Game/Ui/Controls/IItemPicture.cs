using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Draws items that have no picture of their own, such as crosshairs.</summary>
public interface IItemPicture
{
    /// <summary>Hides for an item that it can't draw.</summary>
    /// <returns>Whether it draws the item.</returns>
    bool ShowItem(ItemRecord? item);
}
