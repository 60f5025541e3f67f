using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A skill and its levels in buying order.</summary>
public sealed class SkillSetting
{
    public string skillName = "";
    public Color skillColor;
    public Color outlineColor;
    public SkillLevel[] skillsLevels = [];

    public string SkillName => skillName;

    public Color SkillColor => skillColor;

    public Color OutlineColor => outlineColor;

    public int LevelsCount => skillsLevels.Length;

    public SkillLevel GetSkillLevel(int levelId) => skillsLevels[levelId];
}
