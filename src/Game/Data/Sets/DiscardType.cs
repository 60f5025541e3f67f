/*
 * Selects which price DiscardItemSetting returns for an item already owned.
 */
namespace Sixfold.Game.Data;

public enum DiscardType
{
    Common = 0,
    Rare = 1,
    Epic = 2,
    Exotic = 3,
    Premium = 4,
}
