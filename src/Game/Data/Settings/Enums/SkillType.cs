namespace Sixfold.Game.Data;

public enum SkillType
{
    WeaponDamage = 0,
    PlayerHealth = 1,
}
