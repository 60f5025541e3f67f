using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Hud;

public sealed class BadgeTests
{
    [Theory]
    [InlineData(-3, "0000")]
    [InlineData(37, "0037")]
    [InlineData(9999, "9999")]
    [InlineData(12345, "9999")]
    public void A_counter_of_kills_fills_its_places(int kills, string shown) => Assert.Equal(shown, StatTrackDigits.Of(kills, 4));

    [Fact]
    public void Weapons_show_what_is_special_about_them()
    {
        using var game = new PlayerGame();
        var row = new SceneObject("Row", Canvas.Make("Screen").Transform);
        var skills = row.Add<ItemSkillManager>();
        skills.skillsPlacement = Canvas.Make("Icons").Owner;

        Assert.Equal(0, IconsOf("Ember"));
        Assert.True(IconsOf("Heron") >= 1);
        skills.InitSkills(DBManager.armorsTable.First().item!);
        Assert.False(skills.skillsPlacement.IsActive);

        int IconsOf(string name)
        {
            skills.InitSkills(DBManager.weaponTable.First(weapon => weapon.weaponName == name).weaponUpgrades[0].itemRecord!);
            return skills.skillsPlacement.GetAllInChildren<SkillItem>().Count;
        }
    }
}
