using System.Globalization;

namespace Sixfold.Play;

/// <summary>A case, as a player opens it with his own mouse.</summary>
public sealed class CaseTests
{
    [Fact]
    public void A_case_of_the_lobby_costs_its_keys_and_leads_back()
    {
        using var player = new Player();
        using (var first = player.Start())
        {
            first.FinishBoot();
            first.Do("load Lobby");
            first.Quit();
        }
        using var game = player.Start();
        game.FinishBoot();
        // Two offers welcome him, one after the other.
        foreach (var title in (string[])["Recruit pack", "Collector pack"])
        {
            for (var end = DateTime.UtcNow.AddSeconds(40); !game.IsThere("OfferTitle") || game.Do("read OfferTitle") != title; Thread.Sleep(100))
                game.Demand(end, $"{title} isn't offered.");
            game.Do("sleep 0.5");
            Hands.Click(game, "OfferClose");
        }
        game.Do("gone OfferDialog 10");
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
