using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The skills that players buy, and what those of this player add up to. A skill's id is its place in the list.</summary>
public sealed class PlayerSkillsSettings : DataAsset, ISettings
{
    private static readonly ProfileList<SkillDBList> boughtSkillsList = new(user => user.boughtSkills);

    public SkillSetting[] skills = [];

    public int SkillsCount => skills.Length;

    public SkillDBList BoughtSkillsList => boughtSkillsList.Value;

    /// <summary>What the player's record keeps; the caller stores it there after <see cref="AddBoughtSkills"/>.</summary>
    public string BoughtSkillsJson => boughtSkillsList.ToJson();

    public float PlayerHealthPercent => BoughtOptions.OfType<PlayerHealthSkill>().Sum(skill => skill.increaseHealthPercent);

    public float PlayerHealthMultiplier => 1 + PlayerHealthPercent / 100;

    // A restored profile may know skills that this version doesn't have.
    private IEnumerable<SkillOptions> BoughtOptions =>
        from bought in BoughtSkillsList.skills
        where bought.skillId >= 0 && bought.skillId < skills.Length
        from level in skills[bought.skillId].skillsLevels.Take(bought.boughtLevel + 1)
        from option in level.skillsOptions
        select option;

    public SkillSetting GetSkillSetting(int index) => skills[index];

    /// <summary>Sets the player's level of a skill, also to a lower one.</summary>
    public void AddBoughtSkills(int skillId, int skillLevel)
    {
        if (BoughtSkillsList.skills.Find(skill => skill.skillId == skillId) is { } known)
            known.boughtLevel = skillLevel;
        else
            BoughtSkillsList.skills.Add(new SkillDBItem { skillId = skillId, boughtLevel = skillLevel });
    }

    public float GetWeaponDamagePercent(WeaponClass weaponClass) =>
        BoughtOptions.OfType<WeaponDamageSkill>().Where(skill => skill.weaponClass == weaponClass).Sum(skill => skill.increaseDamagePercent);

    /// <summary>The multiplier of a player who has every skill.</summary>
    public float GetMostWeaponDamageMultiplier(WeaponClass weaponClass) => 1 + skills.SelectMany(skill => skill.skillsLevels).SelectMany(level => level.skillsOptions)
        .OfType<WeaponDamageSkill>().Where(skill => skill.weaponClass == weaponClass).Sum(skill => skill.increaseDamagePercent) / 100;

    public float GetWeaponDamageMultiplier(WeaponClass weaponClass) => 1 + GetWeaponDamagePercent(weaponClass) / 100;
}
