namespace Sixfold.Game.Data;

/// <summary>A weapon of the first match, with what is on it.</summary>
public sealed class TutorialWeaponData() : DefaultWeaponEquip(WeaponClass.Knife, null)
{
    public WeaponAccessoriesSetting? charm;
    public WeaponAccessoriesSetting? reticle;
    public WeaponAccessoriesSetting? crosshair;
}
