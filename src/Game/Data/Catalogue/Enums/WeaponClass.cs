namespace Sixfold.Game.Data;

public enum WeaponClass
{
    AssaultRifle = 0,
    Pistol = 1,
    Shotgun = 2,
    MachineGun = 3,
    SniperRifle = 4,
    Knife = 5,
    Heavy = 6,
    Grenade = 7,
    Count = 8,
}
