using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>A row of icons that tell what is special about a weapon.</summary>
public sealed class ItemSkillManager : DIBehaviour
{
    private const string Templates = "ItemSkills/";
    private const string DefaultTemplate = "SkillItem";

    /// <summary>Holds the icons. Hidden for what is no weapon.</summary>
    public SceneObject? skillsPlacement;

    [Inject] private readonly PlayerSkillsSettings playerSkillsSettings = null!;
    [Inject] private readonly ILocaleService localeService = null!;

    public void InitSkills(ItemRecord item)
    {
        App.Inject(this);
        if (skillsPlacement is null)
            return;
        skillsPlacement.Transform.DestroyChildren();
        var weapon = item.Weapon;
        skillsPlacement.SetActive(weapon is not null);
        if (weapon is not null && weapon.WeaponClass != WeaponClass.Grenade)
            LoadSkills(weapon);
    }

    /// <param name="info">Its words are those of the player's language afterwards.</param>
    /// <param name="extra">A number beside the icon; empty for none.</param>
    public void LoadSkill(SkillInfo info, string extra)
    {
        info.name = Translate("name", info.id) ?? info.name;
        info.description = Translate("description", info.id) ?? info.description;
        var template = Templates + (string.IsNullOrEmpty(info.prefab) ? DefaultTemplate : info.prefab);
        World.Content.Load<SceneObject>(template)?.Copy(skillsPlacement!.Transform).Get<SkillItem>()?.Init(info, extra);
    }

    private void LoadSkills(WeaponRecord weapon)
    {
        var data = WeaponSkillsData.Instance;
        var first = Array.Find(weapon.weaponUpgrades, level => level.upgradeLevel == 0);
        if (weapon.haveUniqIcon && data.GetUniqIconByItemId(first?.idItem ?? 0) is { } own)
            LoadSkill(own, "");
        if (first is { headDamageMultiplier: > 1 and var factor })
            LoadSkill(data.GetSkillInfoById(WeaponSkillsData.SKILLINFO_HEADSHOT_ID), Times(factor));
        if (data.GetAimSkillInfoByType(weapon.WeaponAim) is { } sight)
            LoadSkill(sight, Times(weapon.WeaponAim switch { WeaponAimType.X2 => 2, WeaponAimType.X4 => 4, _ => 12 }));
        if (weapon.canRunWithThisWeapon)
            LoadSkill(data.GetSkillInfoById(WeaponSkillsData.SKILLINFO_RUN_ID), "");
        if (weapon.haveGlow)
            LoadSkill(data.GetSkillInfoById(WeaponSkillsData.SKILLINFO_GLOW_ID), "");
        if (playerSkillsSettings.GetWeaponDamagePercent(weapon.WeaponClass) is > 0 and var percent)
            LoadSkill(data.GetSkillInfoById(WeaponSkillsData.SKILLINFO_EXTRA_BULLET_ID), localeService.Format("ids_damage_skill_info1", percent));
        if (UserDBManager.user.Current.DoubleDamageShots > 0)
            LoadSkill(data.GetSkillInfoById(WeaponSkillsData.SKILLINFO_PREMIUM_BULLET_ID), localeService.Format("ids_damage_mult", 2));
    }

    private string? Translate(string part, int id) => localeService.GetString($"ids_weapon_skill_{part}_{id}") is { Length: > 0 } text ? text : null;

    private static string Times(float factor) => string.Create(CultureInfo.InvariantCulture, $"x{factor}");
}
