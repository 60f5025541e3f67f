namespace Sixfold.Game.Data;

/// <summary>A level of a skill, bought with cash or gold.</summary>
public sealed class SkillLevel
{
    public int requiredRank;
    public int softPrice;
    public int goldPrice;
    public SkillOptions[] skillsOptions = [];

    public int RequiredRank => requiredRank;

    public int SoftPrice => softPrice;

    public int GoldPrice => goldPrice;

    public int SkillsOptionsCount => skillsOptions.Length;

    public SkillOptions GetSkillOption(int index) => skillsOptions[index];
}
