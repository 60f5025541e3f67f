namespace Sixfold.Play;

/// <summary>What a player does between matches, with his own mouse.</summary>
public sealed class LobbyTests
{
    [Fact]
    public void A_search_begins_at_the_play_button_and_can_be_cancelled()
    {
        using var player = new Player();
        // A new player's first start leads into his first fight.
        using (var game = player.Start())
        {
            game.FinishBoot();
            game.Do("load Lobby");
            game.Quit();
        }
        using (var game = player.Start())
        {
            Assert.Equal("Lobby", game.FinishBoot());
            game.Wait("Play");
            Hands.Click(game, "Play");
            game.Wait("CancelSearch");
            game.Do("gone Play 5");
            // The player's own face is the first.
            game.Wait("Taken", 20);
            game.Shoot("search");
            Hands.Click(game, "CancelSearch");
            game.Do("gone CancelSearch 5");
            game.Do("gone SearchingMatchWidget 5");
            game.Wait("Play");

            // What isn't built yet says so and leads back.
            Hands.Click(game, "ArsenalTab");
            game.Wait("ArsenalScreen");
            Hands.Click(game, "LobbyTab");
            game.Do("gone ArsenalScreen 5");
            game.Wait("Play");

            Hands.Click(game, "Profile");
            game.Wait("StatsScreen");
            game.Shoot("statistics");
            Hands.Click(game, "ToLobby");
            game.Do("gone StatsScreen 5");
            Hands.Click(game, "SettingsTab");
            game.Wait("Blood");
            game.Shoot("settings");
            game.Quit();
            Assert.DoesNotContain("ERROR", game.Log);
        }
    }
}
