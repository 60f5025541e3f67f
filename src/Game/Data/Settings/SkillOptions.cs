namespace Sixfold.Game.Data;

/// <summary>What a level of a skill makes better.</summary>
public abstract class SkillOptions(SkillType skillType)
{
    public SkillType SkillType => skillType;
}
