using System.Globalization;

namespace Sixfold.Play;

/// <summary>What a player reaches with his own mouse and keyboard.</summary>
[Collection(nameof(Alone))]
public sealed class HandsTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_alert_of_the_boot_can_be_answered(bool byMouse)
    {
        using var player = new Player();
        using var game = player.Start("--server", $"127.0.0.1:{player.Port}");
        game.Wait("Alert");
        if (byMouse)
            Hands.Click(game, "Ok");
        else
            Hands.Strike("Tab", "Return");
        game.WaitForEnd();
    }

    [Fact]
    public void The_gallery_turns_its_pages()
    {
        using var player = new Player();
        using var game = player.Start("--scene", "Gallery");
        game.Wait("ViewsTab");
        Hands.Click(game, "ViewsTab");
        game.Wait("Tour");
        game.Quit();
    }

    /// <summary>The button that maximises the window does that.</summary>
    [Fact]
    public void A_click_beside_the_window_presses_nothing_in_it_though_the_mouse_is_there_right_after()
    {
        using var player = new Player();
        using var game = player.Start("--scene", "Gallery");
        game.Wait("ViewsTab");
        for (var i = 0; i < 10; i++)
        {
            Hands.ClickBeside(game, "ViewsTab");
            game.Do("sleep 0.2");
        }
        Assert.False(game.IsThere("Tour"));
        game.Quit();
    }

    [Fact]
    public void A_fast_wheel_gets_to_the_end_of_a_list()
    {
        using var player = new Player();
        using var game = player.Start("--scene", "Gallery");
        game.Wait("SurfacesTab");
        Hands.Click(game, "SurfacesTab");
        game.Wait("LastRow");
        Hands.PointAt(game, "ScrollView");
        game.Do("sleep 0.5");
        Hands.Turn(8);
        // It can be touched once it is in sight. One notch alone leaves it below the window.
        var down = int.Parse(game.Do("place LastRow").Split(' ')[1], CultureInfo.InvariantCulture);
        Assert.InRange(down, 0, 720);
        game.Quit();
    }

    /// <summary>In a Wayland session the view stops turning where the pointer leaves the window.</summary>
    [Fact]
    public void The_pointer_stays_in_the_window_while_it_turns_the_view()
    {
        using var player = new Player();
        using var game = player.Start("--scene", "ShootingRange");
        game.Wait("AmmoContent");
        game.Do("sleep 1");
        Hands.Push(900, 0);
        game.Do("sleep 0.2");
        Assert.InRange(Hands.FromLeft(), 320, 1600);
        game.Quit();
    }

    [Fact]
    public void A_key_stays_held_while_others_come_up_one_after_the_other()
    {
        using var player = new Player();
        using var game = player.Start("--scene", "ShootingRange");
        game.Wait("AmmoContent");
        Hands.Press("q");
        game.Wait("Weapons");
        for (var i = 0; i < 5; i++)
        {
            foreach (var step in (string[])["a", "s", "d"])
                Hands.Press(step);
            game.Do("sleep 0.1");
            Hands.ReleaseInTurn("a", "s", "d");
            game.Do("sleep 0.1");
        }
        Assert.True(game.IsThere("Weapons"));
        Hands.Release("q");
        game.Quit();
    }

    /// <summary>Nobody tells the game that the other has come up.</summary>
    [Fact]
    public void A_key_stays_held_while_another_comes_up_behind_one_that_the_desktop_keeps_for_itself()
    {
        using var manager = new WindowManager();
        using var player = new Player();
        using var game = player.Start("--scene", "ShootingRange");
        game.Wait("AmmoContent");
        Hands.Press("q");
        game.Wait("Weapons");
        Hands.Press("d");
        Hands.Press("F12");
        Hands.Release("d");
        Hands.Release("F12");
        game.Do("sleep 2");
        Assert.True(game.IsThere("Weapons"));
        Hands.Release("q");
        game.Do("gone Weapons 5");
        game.Quit();
    }
}
