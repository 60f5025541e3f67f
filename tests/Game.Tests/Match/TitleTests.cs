using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Match;

public sealed class TitleTests
{
    [Fact]
    public void A_bot_is_known_for_what_he_did_or_for_nothing_that_can_be_counted()
    {
        using var game = new PlayerGame();
        var bot = new PlayerGameInfo { id = -1 };
        for (var i = 0; i < 3; i++)
            bot.AddKill(DBManager.weaponTable.First(static weapon => weapon.WeaponClass == WeaponClass.Shotgun).weaponUpgrades[0].id);
        var earned = Enumerable.Range(0, 300).Select(_ => BattleStatsWatcher.GetRandom(bot, [bot])).Where(static title => title.IsCompleted)
            .Select(static title => title.GetTitle()).Distinct();
        Assert.Equal([("Door Opener", "3 kills with a shotgun")], earned);
    }
}
