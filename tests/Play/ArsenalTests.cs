using System.Globalization;

namespace Sixfold.Play;

/// <summary>What a player buys between two matches.</summary>
[Collection(nameof(Alone))]
public sealed class ArsenalTests
{
    [Fact]
    public void A_gun_that_was_bought_is_paid_worn_and_in_hand_in_the_next_match()
    {
        using var player = new Player();
        player.SkipLessons();
        using (var game = player.Start())
        {
            game.EnterLobby();
            game.Do("earn 1000");
            var before = Cash(player);
            Hands.Click(game, "ArsenalTab");
            game.Wait("MachineGuns");
            Hands.Click(game, "MachineGuns");
            game.Wait("Swift");
            game.Do("sleep 0.5");
            var price = int.Parse(game.Do("read Swift/Price"), CultureInfo.InvariantCulture);
            Hands.Click(game, "Swift/Press");
            game.Wait("Ok");
            game.Shoot("arsenal-bought");
            // Both are on the disk at once.
            game.Kill();
            Assert.Equal(before - price, Cash(player));
        }

        using var next = player.Start("--match", "Farm", "--offline");
        next.Wait("AmmoContent", 120);
        new Newcomer(next).TakeInHand("Swift", "4");
        next.Shoot("arsenal-in-hand");
        next.Quit();
    }

    private static int Cash(Player player) => int.Parse(player.Stored("softCurrency"), CultureInfo.InvariantCulture);
}
