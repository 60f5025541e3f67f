using Xunit.Abstractions;

namespace Sixfold.Play;

/// <summary>The first evening of a stranger, with his own mouse and keyboard.</summary>
[Collection(nameof(Alone))]
public sealed class EveningTests(ITestOutputHelper output)
{
    [Fact]
    public void A_stranger_is_in_his_first_match_within_five_minutes_and_wins_it_with_his_own_gun()
    {
        using var player = new Player();
        using var game = player.Start();
        Assert.Equal("Level Tutorial", game.FinishBoot());
        new FirstBattle(game).Play();
        var battle = game.Seconds();
        Assert.InRange(battle, 0, 180);
        new FirstWalk(game).Play();
        var walk = game.Seconds();
        Assert.InRange(walk, 0, 90);
        output.WriteLine($"{battle:0} s to the lobby, {walk:0} s to the first search");
        new Match(player, game).Play();
        game.Quit();
        AssertNoted(game.Log);
        // He thinks twice in the store, which counts as a purchase that failed.
        Assert.DoesNotContain(game.Log.Split('\n'), static line => line.Contains("ERROR") && !line.Contains("UserCancelled"));
    }

    /// <summary>The player's own log tells what he did, each thing once, under the names that a publisher evaluates.</summary>
    private static void AssertNoted(string log)
    {
        const string mark = "Analytics: ";
        var events = log.Split('\n').Where(static line => line.Contains(mark)).Select(static line => line[(line.IndexOf(mark, StringComparison.Ordinal) + mark.Length)..]).ToList();
        int[] loading = [10, 20, 40, 50, 60, 70, 80, 81, 82, 83, 84, 90, 100];
        string[] beginning =
        [
            .. loading.Select(static step => $"game_loader Step={step}"), "user_match_enter", .. Enumerable.Range(1, 10).Select(static step => $"battle_tutorial Step={step}"),
            .. Enumerable.Range(0, 8).Select(static step => $"meta_tutorial Step={step}"),
        ];
        Assert.Equal(beginning, events.Skip(1).Take(beginning.Length));
        Assert.Equal(["start_search_match", "user_match_enter", "user_match_result isWinner=True"], events.Skip(1 + beginning.Length).Where(static one => one.Contains("match")));
        Assert.Single(events, static one => one.StartsWith("transaction productId=", StringComparison.Ordinal));
    }
}
