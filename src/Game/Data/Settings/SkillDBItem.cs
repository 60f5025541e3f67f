namespace Sixfold.Game.Data;

public sealed class SkillDBItem
{
    /// <summary>Its place among the skills.</summary>
    public int skillId;

    /// <summary>The highest level bought, from 0.</summary>
    public int boughtLevel;
}
