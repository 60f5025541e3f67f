namespace Sixfold.Game.Data;

/// <summary>What a level of a skill makes better: the damage of a weapon class, or health.</summary>
public sealed class SkillOptions
{
    public SkillType skillType;
    public WeaponClass weaponClass;
    public float increaseDamagePercent;
    public float increaseHealthPercent;

    public SkillType SkillType => skillType;

    public WeaponClass WeaponClass => weaponClass;

    public float IncreaseDamagePercent => increaseDamagePercent;

    public float IncreaseHealthPercent => increaseHealthPercent;
}
