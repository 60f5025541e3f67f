using System.Globalization;

namespace Sixfold.Play;

/// <summary>What greets a player after his first match: he thinks twice about the first offer, and closes the second.</summary>
internal sealed class Offers(Player player, PlayedGame game)
{
    public void Answer()
    {
        game.Wait("OfferBuy");
        var before = Money();
        game.Shoot("offer");
        Hands.Click(game, "OfferBuy");
        game.Wait("StoreWindow");
        game.Shoot("store");
        Hands.Click(game, "StoreCancel");
        game.Do("gone StoreWindow");
        Assert.Equal(before, Money());

        Hands.Click(game, "OfferBuy");
        game.Wait("StoreWindow");
        Hands.Click(game, "StoreBuy");
        game.Do("gone StoreWindow");
        for (var end = DateTime.UtcNow.AddSeconds(20); game.Do("read OfferTitle") != "Collector pack"; Thread.Sleep(100))
            game.Demand(end, "The next offer doesn't come.");
        var (cash, gold, keys) = Money();
        Assert.Equal((4000, 150, 5), (cash - before.Cash, gold - before.Gold, keys - before.Keys));
        Hands.Click(game, "OfferClose");
        game.Do("gone OfferDialog");
    }

    private (int Cash, int Gold, int Keys) Money()
    {
        return (Read("softCurrency"), Read("goldCurrency"), Read("keysCurrency"));

        int Read(string field) => player.Stored(field) is { Length: > 0 } text ? int.Parse(text, CultureInfo.InvariantCulture) : 0;
    }
}
