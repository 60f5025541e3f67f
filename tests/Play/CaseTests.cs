using System.Globalization;

namespace Sixfold.Play;

/// <summary>A case, as a player opens it with his own mouse.</summary>
[Collection(nameof(Alone))]
public sealed class CaseTests
{
    [Fact]
    public void A_case_of_the_lobby_costs_its_keys_and_leads_back()
    {
        using var player = new Player();
        player.SkipLessons();
        using var game = player.Start();
        game.EnterLobby();
        game.Do("earn 10 Keys");
        var keys = Keys();
        Hands.Click(game, "RareCase");
        game.Wait("Unlock");
        game.Do("sleep 1");
        game.Shoot("case");
        var price = int.Parse(game.Do("read UnlockPrice"), CultureInfo.InvariantCulture);
        Hands.Click(game, "Unlock");
        game.Wait("Strip");
        game.Shoot("case-strip");
        game.Wait("Results");
        game.Do("sleep 0.5");
        game.Shoot("case-prize");
        Assert.Equal(keys - price, Keys());
        Hands.Click(game, game.IsThere("Take") ? "Take" : "Sell");
        game.Do("gone CaseOpeningDialog 10");
        game.Wait("RareCase");
        game.Quit();
        Assert.DoesNotContain("ERROR", game.Log);

        int Keys() => int.Parse(player.Stored("keysCurrency"), CultureInfo.InvariantCulture);
    }
}
