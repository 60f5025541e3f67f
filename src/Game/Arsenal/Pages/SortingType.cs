namespace Sixfold.Game.Arsenal;

public enum SortingType
{
    None = 0,
    ByItemRarity = 1,
    ByWeaponPower = 2,
    ByArmorValue = 3,
    ByConsumableValue = 4,
}
