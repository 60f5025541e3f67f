namespace Sixfold.Play;

/// <summary>What a player reaches with his own mouse and keyboard.</summary>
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
}
