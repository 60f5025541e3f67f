using System.Globalization;

namespace Sixfold.Play;

/// <summary>A gun made one's own, by one's own mouse.</summary>
[Collection(nameof(Alone))]
public sealed class OwnTouchTests
{
    [Fact]
    public void What_was_put_on_a_gun_is_on_it_in_the_next_match()
    {
        using var player = new Player();
        player.SkipLessons();
        using (var game = player.Start())
        {
            game.EnterLobby();
            game.Do("earn 1000");
            var before = Cash();
            Hands.Click(game, "ItemRight");
            game.Wait("Customise");
            game.Do("sleep 0.5");
            Hands.Click(game, "Customise");
            game.Wait("Pinpoint");
            game.Do("sleep 0.5");
            var price = int.Parse(game.Do("read Pinpoint/Price"), CultureInfo.InvariantCulture);
            Hands.Click(game, "Pinpoint");
            game.Wait("ApplyAccessory");
            Hands.Click(game, "ApplyAccessory");
            Accept(game);
            Assert.Equal(before - price, Cash());

            // Beside the panel: it makes way.
            Hands.Click(game, "ClosePanel");
            game.Wait("Counter");
            game.Do("sleep 0.5");
            Hands.Click(game, "Counter");
            game.Wait("Amber counter/Get");
            game.Do("sleep 0.5");
            Hands.Click(game, "Amber counter/Get");
            game.Wait("StoreBuy");
            game.Do("sleep 0.5");
            Hands.Click(game, "StoreBuy");
            Accept(game);
            game.Shoot("own-touch-lobby");
            Assert.Equal("Equipped", game.Do("read Amber counter/Price"));
            game.Kill();
        }

        using var next = player.Start("--match", "Farm", "--offline");
        next.Wait("AmmoContent", 120);
        next.Wait("stattrak");
        // One dot in the middle, without the four lines that the gun came with.
        Assert.False(next.IsThere("Crosshair/Part"));
        next.Do("sleep 1");
        next.Shoot("own-touch-match");
        next.Quit();

        int Cash() => int.Parse(player.Stored("softCurrency"), CultureInfo.InvariantCulture);
    }

    private static void Accept(PlayedGame game)
    {
        game.Wait("Ok");
        game.Do("sleep 0.5");
        Hands.Click(game, "Ok");
        game.Do("gone AlertDialog");
    }
}
