using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>What the player reads and sees of a skill.</summary>
internal static class SkillWords
{
    private const string Pictures = "Textures/Skills/skill";

    public static string NameOf(int skill, SkillSetting setting, ILocaleService words) =>
        words.GetString(string.Create(CultureInfo.InvariantCulture, $"ids_skill_name_{skill}")) is { Length: > 0 } name ? name : setting.SkillName;

    public static Sprite? PictureOf(int skill) => World.Current.Content.Load<Sprite>(string.Create(CultureInfo.InvariantCulture, $"{Pictures}{skill}"));

    /// <summary>What the player's skills add up to, a line for each thing that a level makes better.</summary>
    /// <param name="level">The level.</param>
    /// <param name="isBought">The player has bought this level already.</param>
    /// <param name="skills">Those of this player.</param>
    /// <param name="words">Finds the words.</param>
    public static string EffectOf(SkillLevel level, bool isBought, PlayerSkillsSettings skills, ILocaleService words)
    {
        var lines = new List<string>();
        for (var i = 0; i < level.SkillsOptionsCount; i++)
        {
            lines.Add(level.GetSkillOption(i) switch
            {
                PlayerHealthSkill health => words.Format("ids_health_skill_info", skills.PlayerHealthPercent + (isBought ? 0 : health.increaseHealthPercent)),
                WeaponDamageSkill damage => words.Format(
                    "ids_damage_skill_info",
                    words.GetString($"ids_weapon_class_{(int)damage.weaponClass}"),
                    skills.GetWeaponDamagePercent(damage.weaponClass) + (isBought ? 0 : damage.increaseDamagePercent)),
                _ => "",
            });
        }
        return string.Join('\n', lines);
    }
}
