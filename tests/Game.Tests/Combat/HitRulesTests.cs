using System.Numerics;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Combat;

public sealed class HitRulesTests
{
    [Fact]
    public void The_best_shot_of_each_weapon_is_believed_and_nothing_above_it()
    {
        using var arena = new Arena();
        var skills = App.GetSettings()!.PlayerSkillsSettings;
        for (var skill = 0; skill < skills.SkillsCount; skill++)
            skills.AddBoughtSkills(skill, skills.GetSkillSetting(skill).skillsLevels.Length - 1);
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Talon", "Ember");
        var victim = arena.Add(isPlayers: false, new Vector3(0, 0, -5), 1).Get<Health>()!;
        var hands = shooter.GetAllInChildren<UsableItem>(evenInactive: true).ToList();
        var seen = new HashSet<WeaponClass>();
        foreach (var level in DBManager.weaponUpgradeTable.GetRecords<WeaponUpgradeRecord>())
        {
            var weapon = level.weaponRecord!.WeaponClass;
            var hand = weapon switch
            {
                WeaponClass.Knife => hands.OfType<MeleeWeapon>().First(),
                WeaponClass.Grenade => hands.OfType<GrenadeItem>().First(),
                _ => (UsableItem)hands.OfType<ShootableWeapon>().First(),
            };
            hand.Apply(level);
            var (body, head) = hand switch
            {
                MeleeWeapon knife => (knife.DamageAmount, knife.DamageAmount * knife.HeadDamageMultiplier),
                GrenadeItem grenade => (grenade.DamageAmount, grenade.DamageAmount),
                ShootableWeapon gun => (2 * gun.DamageAmount, 2 * gun.DamageAmount * gun.HeadDamageMultiplier),
                _ => default,
            };
            Assert.Equal((body, head), (HitRules.Limit(victim, shooter, body, false, level.id), HitRules.Limit(victim, shooter, head, true, level.id)));
            Assert.InRange(HitRules.Limit(victim, shooter, float.PositiveInfinity, true, level.id), head, 1.1f * head);
            seen.Add(weapon);
        }
        Assert.True(seen.Count >= 7);
    }
}
