namespace Sixfold.Game.Data;

/// <summary>More damage with all weapons of a class.</summary>
public sealed class WeaponDamageSkill() : SkillOptions(SkillType.WeaponDamage)
{
    public WeaponClass weaponClass;
    public float increaseDamagePercent;

    public WeaponClass WeaponClass => weaponClass;

    public float IncreaseDamagePercent => increaseDamagePercent;
}
