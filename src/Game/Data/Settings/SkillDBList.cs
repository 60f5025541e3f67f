namespace Sixfold.Game.Data;

/// <summary>The skills a player has bought, as his record keeps them.</summary>
public sealed class SkillDBList
{
    public List<SkillDBItem> skills = [];
}
