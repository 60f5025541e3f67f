namespace Sixfold.Game.Data;

/// <summary>More health.</summary>
public sealed class PlayerHealthSkill() : SkillOptions(SkillType.PlayerHealth)
{
    public float increaseHealthPercent;

    public float IncreaseHealthPercent => increaseHealthPercent;
}
