using System.Globalization;

namespace Sixfold.Play;

/// <summary>A window that is really put away.</summary>
[Collection(nameof(Alone))]
public sealed class MinimisedTests
{
    [Fact]
    public void What_is_clicked_elsewhere_while_the_game_is_away_presses_nothing_in_it()
    {
        using var manager = new WindowManager();
        using var player = new Player();
        using var game = player.Start("--scene", "Gallery");
        game.Wait("ViewsTab");
        Hands.PointAt(game, "ViewsTab");
        Hands.Minimise(game);
        Hands.Click();
        Hands.Restore(game);
        game.Do("sleep 1");
        Assert.False(game.IsThere("Tour"));

        Hands.Click();
        game.Wait("Tour");
        game.Quit();
    }

    [Fact]
    public void No_click_leaves_the_fight_though_another_program_held_the_pointer_as_it_came_back()
    {
        using var manager = new WindowManager();
        using var player = new Player();
        using var game = player.Start("--scene", "ShootingRange");
        game.Wait("AmmoContent");
        // A game that is put away before it took the pointer asks for no keyboard when it comes back, and this manager gives it none.
        WaitForHold(game);
        Hands.Minimise(game);
        Hands.Hold(1);
        Hands.Restore(game);
        game.Do("sleep 0.5");
        Hands.LetGo(1);
        WaitForHold(game);
        Hands.Push(900, 0);
        Hands.Hold(3);
        Hands.LetGo(3);
        Assert.False(manager.HasClick);
        game.Quit();
    }

    [Fact]
    public void A_match_goes_on_for_others_while_its_masters_window_is_minimised()
    {
        using var manager = new WindowManager();
        using var host = new Player();
        using var guest = new Player();
        using var master = host.Start("--match", "Farm");
        master.Wait("AmmoContent", 180);
        Hands.Minimise(master);

        // The second player gets place, team and points from the minimised master.
        using var other = guest.Start("--match", "Any", "--server", $"127.0.0.1:{host.Port}");
        other.Wait("AmmoContent", 180);
        var before = Points(other);
        for (var end = DateTime.UtcNow.AddSeconds(120); Points(other) <= before; Thread.Sleep(200))
        {
            other.Do("decide win");
            other.Demand(end, "Nobody counts his points.");
        }
        other.Shoot("minimised-other");
        // The player whose window is minimised can still be killed.
        for (var end = DateTime.UtcNow.AddSeconds(60); !master.IsThere("KillerName"); Thread.Sleep(200))
        {
            master.Do("decide loss");
            master.Demand(end, "He can't die.");
        }
        other.Quit();
        Hands.Restore(master);
        master.Wait("Respawn");
        master.Shoot("minimised-back");
        master.Quit();
    }

    private static void WaitForHold(PlayedGame game)
    {
        // One look may still find whoever held it before.
        var looks = 0;
        for (var end = DateTime.UtcNow.AddSeconds(30); looks < 5; Thread.Sleep(100))
        {
            looks = Hands.IsPointerHeld() ? looks + 1 : 0;
            game.Demand(end, "The game doesn't hold the pointer.");
        }
    }

    private static int Points(PlayedGame game) => int.Parse(game.Do("read OwnPoints"), CultureInfo.InvariantCulture);
}
