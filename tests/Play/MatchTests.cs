using System.Globalization;

namespace Sixfold.Play;

/// <summary>A whole match, and what it leaves in the profile.</summary>
public sealed class MatchTests
{
    /// <summary>Too short for a kill, so it ends in a draw, which pays like a win.</summary>
    [Fact]
    public void A_match_leads_through_result_and_reward_back_to_the_lobby_and_pays_once()
    {
        using var player = new Player();
        using var game = player.Start("--match", "Farm", "--offline", "--seconds", "3");
        game.Wait("GameScreen", 110);
        var before = Numbers(player);

        game.Wait("Continue", 110);
        game.Shoot("match-fighters");
        game.Do("click Continue");
        game.Wait("PointName");
        game.Do("sleep 5");
        game.Shoot("match-rank");
        var earned = Number(game.Do("read Added"));
        game.Do("click Continue");

        game.Wait("CaseContinue");
        game.Do("click CaseContinue");
        game.Wait("Card");
        game.Do("sleep 2");
        game.Do("click Card");
        game.Wait("CardContinue");
        var card = Number(game.Do("read PackCount"));
        game.Do("click CardContinue");
        game.Wait("Take");
        game.Shoot("match-reward");
        var paid = Number(game.Do("read Plain/RewardCount"));
        game.Do("click Take");
        game.Do("gone RewardScreen 60");
        game.Do("sleep 3");
        Assert.Equal("Lobby", game.Do("scene"));
        game.Quit();

        var after = Numbers(player);
        Assert.True(earned > 0 && paid > 0);
        Assert.Equal(before.Rating + earned, after.Rating);
        // The card may have held cash as well.
        Assert.Contains(after.Cash - before.Cash, (int[])[paid, paid + card]);
        Assert.Equal((before.Matches + 1, before.Wins, before.Losses), (after.Matches, after.Wins, after.Losses));
    }

    private static (int Cash, int Rating, int Matches, int Wins, int Losses) Numbers(Player player) =>
        (Number(player.Stored("softCurrency")), Number(player.Stored("playerRating")), Number(player.Stored("totalGamePlayCount")),
            Number(player.Stored("totalWinsCount")), Number(player.Stored("totalLooseCount")));

    private static int Number(string text) => text.Length == 0 ? 0 : int.Parse(text.TrimStart('+', 'x'), CultureInfo.InvariantCulture);
}
