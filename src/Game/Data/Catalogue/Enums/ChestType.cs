namespace Sixfold.Game.Data;

public enum ChestType
{
    AdChest = 0,
    RarityChest = 1,
    PremiumChest = 2,
}
