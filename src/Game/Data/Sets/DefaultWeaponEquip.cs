namespace Sixfold.Game.Data;

/// <summary>The weapon that fills the slot of a class.</summary>
public class DefaultWeaponEquip(WeaponClass weaponClass, WeaponSetting? weapon)
{
    public WeaponClass weaponClass = weaponClass;
    public WeaponSetting? weapon = weapon;

    public DefaultWeaponEquip() : this(WeaponClass.AssaultRifle, null)
    {
    }
}
