namespace Sixfold.Game.Data;

public enum DBItemType
{
    WeaponUpgrade = 0,
    WeaponCard = 1,
    ConvertHardToSoftCurrency = 2,
    Ammo = 3,
    WeaponAccessories = 4,
    Armor = 5,
    Consumable = 6,
    Chest = 7,
    Skin = 8,
    Resource = 9,
    WeaponSkin = 10,
    Collection = 11,
}
