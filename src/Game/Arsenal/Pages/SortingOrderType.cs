namespace Sixfold.Game.Arsenal;

public enum SortingOrderType
{
    A_Z = 0,
    Z_A = 1,
}
