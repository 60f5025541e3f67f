[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Sixfold.Play;

/// <summary>From a double click to the lobby, and what outlives the end of the program.</summary>
public sealed class BootTests
{
    [Fact]
    public void A_new_player_gets_his_first_items_and_comes_back_to_the_lobby()
    {
        using var player = new Player();
        using (var game = player.Start())
        {
            game.Wait("LoadingLogo");
            game.Shoot("boot");
            game.Do("gone LoadingLogo 60");
            Assert.Equal("Level Tutorial", game.Do("scene"));
            game.Shoot("tutorial");
            game.Quit();
        }
        Assert.Equal("True", player.Stored("firstInitDone"));
        Assert.Equal("1500", player.Stored("softCurrency"));
        Assert.StartsWith("Player_", player.Stored("playerName"));

        using (var game = player.Start())
        {
            game.Wait("LoadingLogo");
            game.Do("gone LoadingLogo 60");
            Assert.Equal("Lobby", game.Do("scene"));
            game.Shoot("lobby");
            game.Quit();
        }
        Assert.Equal("1500", player.Stored("softCurrency"));
    }
}
