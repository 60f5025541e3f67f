using System.Globalization;

namespace Sixfold.Play;

/// <summary>What greets a player after his first match: he thinks twice about it, and then buys it.</summary>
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
        // No other follows, only words about what came.
        game.Wait("Ok");
        game.Shoot("offer-bought");
        Hands.Click(game, "Ok");
        game.Do("gone OfferDialog");
        var after = Money();
        Assert.True(after.Cash + after.Gold + after.Keys > before.Cash + before.Gold + before.Keys);
    }

    private (int Cash, int Gold, int Keys) Money()
    {
        return (Read("softCurrency"), Read("goldCurrency"), Read("keysCurrency"));

        int Read(string field) => player.Stored(field) is { Length: > 0 } text ? int.Parse(text, CultureInfo.InvariantCulture) : 0;
    }
}
