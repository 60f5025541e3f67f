namespace Sixfold.Game.Data;

public enum WeaponAccessoriesType
{
    Charms = 0,
    Crosshairs = 1,
    Reticles = 2,
    StatTrak = 3,
    Skins = 4,
}
