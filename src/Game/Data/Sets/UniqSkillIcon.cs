namespace Sixfold.Game.Data;

/// <summary>The skill that one weapon alone has.</summary>
public sealed class UniqSkillIcon
{
    public ItemSetting? item;
    public ItemSkillSetting skillInfo = new();
}
