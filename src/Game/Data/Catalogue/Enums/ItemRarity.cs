namespace Sixfold.Game.Data;

public enum ItemRarity
{
    Common = 0,
    Rare = 1,
    Epic = 2,
    Exotic = 3,
    PolarAurora = 4,
}
