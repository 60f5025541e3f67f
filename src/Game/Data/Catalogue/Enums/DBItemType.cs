namespace Sixfold.Game.Data;

/// <summary>What an item is. <c>Belongings</c> knows how each kind is given, and <c>ItemPictures</c> how it looks.</summary>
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
