using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Combat;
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
            .Select(static title => Say(title)).Distinct();
        Assert.Equal([("Door Opener", "Kills with a shotgun: 3")], earned);
    }

    [Fact]
    public void Who_left_is_praised_neither_for_staying_nor_for_what_the_bot_in_his_place_did()
    {
        using var game = new PlayerGame();
        var left = new PlayerGameInfo { id = -1, playfabId = "rook" };
        for (var i = 0; i < 9; i++)
            left.AddKill(1);
        var titles = Enumerable.Range(0, 300).Select(_ => Say(BattleStatsWatcher.GetRandom(left, [left])).Title).Distinct().Order();
        Assert.Equal(["Brave Heart", "Rising Star", "Steady Hand"], titles);
    }

    [Fact]
    public void A_shot_counts_once_however_many_pellets_hit_the_head()
    {
        using var arena = new Arena();
        new SceneObject("Watcher").Add<BattleStatsWatcher>();
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Bulwark");
        var target = arena.Add(isPlayers: false, new Vector3(0, 0, -2), 1);
        shooter.Get<LocalLookSource>()!.Target = target.FindDeep("HeadBox");
        arena.Step(0.2f);
        shooter.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start();
        Assert.Equal("100% of the shots went to the head", Say(BattleStatsWatcher.GetAnyCompleted()).Description);
    }

    [Fact]
    public void Who_lives_for_more_than_a_minute_is_hard_to_catch_in_any_second_of_it()
    {
        using var game = new PlayerGame();
        new SceneObject("Watcher").Add<BattleStatsWatcher>();
        var title = new BattleStatsSession(BattleStatsSettings.Instance.GetBattleTitles.Single(static title => title.titleType == BattleTitleType.TimeAlive));
        game.World.Step(44);
        Assert.False(title.IsCompleted);
        game.World.Step(26);
        Assert.Equal((true, "Alive for 0:01:10"), (title.IsCompleted, Say(title).Description));
        Assert.Contains(title.GetTitle(), Titles());
        BattleStatsWatcher.RecieveAction(BattleTitleAction.Death);
        Assert.DoesNotContain(title.GetTitle().Title, Titles().Select(static known => known.Title));

        static List<(string Title, string Description)> Titles() => [.. Enumerable.Range(0, 50).Select(static _ => BattleStatsWatcher.GetAnyCompleted().GetTitle())];
    }

    [Fact]
    public void A_title_tells_all_kills_of_the_match_also_those_before_a_break()
    {
        using var game = new PlayerGame();
        new SceneObject("Watcher").Add<BattleStatsWatcher>();
        var rifle = DBManager.weaponTable.First(static weapon => weapon.WeaponClass == WeaponClass.AssaultRifle).weaponUpgrades[0].id;
        var own = new PlayerGameInfo();
        own.AddKill(rifle);
        BattleStatsWatcher.GoOn(own);
        for (var i = 0; i < 9; i++)
            BattleStatsWatcher.RecieveAction(BattleTitleAction.Kill, new object[] { true, rifle, false });
        var told = Enumerable.Range(0, 50).Select(static _ => Say(BattleStatsWatcher.GetAnyCompleted()).Description).Where(static text => text.Contains(':')).Distinct();
        Assert.Equal(["Kills with a rifle: 10", "Kills: 10"], told.OrderByDescending(static text => text.Length));
    }

    private static (string Title, string Description) Say(BattleStatsSession session) =>
        (BattleTitle.Say(session.GetTitle().Title), BattleTitle.Say(session.GetTitle().Description));
}
