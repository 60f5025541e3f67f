using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>What is special about weapons, in words and pictures.</summary>
public sealed class WeaponSkillsData : DataAsset
{
    public const int SKILLINFO_AIM_X2_ID = 1;
    public const int SKILLINFO_AIM_X4_ID = 2;
    public const int SKILLINFO_AIM_X12_ID = 3;
    public const int SKILLINFO_RUN_ID = 4;
    public const int SKILLINFO_GLOW_ID = 5;
    public const int SKILLINFO_EXTRA_BULLET_ID = 6;
    public const int SKILLINFO_PREMIUM_BULLET_ID = 7;
    public const int SKILLINFO_HEADSHOT_ID = 8;
    public const int SKILLINFO_FIRE_ID = 9;
    public const int SKILLINFO_EXPLOSIVE_ID = 10;
    public const int SKILLINFO_WATER_ID = 11;

    public List<UniqSkillIcon> uniqSkillIcons = [];

    /// <summary>One for each id above.</summary>
    public List<ItemSkillSetting> skills = [];

    public static WeaponSkillsData Instance => DataSet.Load<WeaponSkillsData>("Settings/DataSets/WeaponSkillsData");

    public SkillInfo GetSkillInfoById(int skillId) => new(skills.First(skill => skill.id == skillId));

    /// <summary>Null for a weapon without a sight.</summary>
    public SkillInfo? GetAimSkillInfoByType(WeaponAimType type) => type switch
    {
        WeaponAimType.X2 => GetSkillInfoById(SKILLINFO_AIM_X2_ID),
        WeaponAimType.X4 => GetSkillInfoById(SKILLINFO_AIM_X4_ID),
        WeaponAimType.X12 => GetSkillInfoById(SKILLINFO_AIM_X12_ID),
        _ => null,
    };

    public SkillInfo? GetUniqIconByItemId(int itemId) =>
        uniqSkillIcons.Find(icon => icon.item?.id == itemId) is { } own ? new SkillInfo(own.skillInfo) : null;
}
