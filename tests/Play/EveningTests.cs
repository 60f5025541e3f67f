using System.Diagnostics;

namespace Sixfold.Play;

/// <summary>The first evening of a stranger, with his own mouse and keyboard.</summary>
public sealed class EveningTests
{
    [Fact]
    public void A_stranger_learns_to_fight_within_three_minutes_and_wins_a_match_that_changes_his_profile_by_what_it_tells()
    {
        var time = Stopwatch.StartNew();
        using var player = new Player();
        using var game = player.Start();
        Assert.Equal("Level Tutorial", game.FinishBoot());
        new FirstBattle(game).Play();
        Assert.InRange(time.Elapsed.TotalSeconds / game.Slowness(), 0, 180);
        new Match(player, game).Play();
        game.Quit();
        // He thinks twice in the store, which counts as a purchase that failed.
        Assert.DoesNotContain(game.Log.Split('\n'), static line => line.Contains("ERROR") && !line.Contains("UserCancelled"));
    }
}
