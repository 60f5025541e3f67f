namespace Sixfold.Engine.Tests;

public sealed class ScreenAreaTests
{
    [Theory]
    // A television that was set back from its finest picture: the window's middle lies on the screen beside it now.
    [InlineData("0 0 3840 2160", "0 0 1920 1080, 1920 0 1280 720", "0 0 1920 1080")]
    // The screen is gone, and another one remains.
    [InlineData("1920 0 1280 720", "0 0 1920 1080", "0 0 1920 1080")]
    // The screen to its left became smaller, so its own begins elsewhere.
    [InlineData("1920 0 2560 1440", "0 0 1280 720, 1280 0 2560 1440", "1280 0 2560 1440")]
    public void A_window_that_covers_a_screen_keeps_to_it(string window, string screens, string covered) =>
        Assert.Equal(Area(covered), Area(window).ToCover(Areas(screens)));

    [Theory]
    [InlineData("2000 60 1000 600", "0 0 1920 1080, 1920 0 1280 720", "2000 60 1000 600")]
    // Half on each of two screens is where the player put it.
    [InlineData("1500 60 1000 600", "0 0 1920 1080, 1920 0 1280 720", "1500 60 1000 600")]
    [InlineData("2000 60 1000 600", "0 0 1920 1080", "460 240 1000 600")]
    [InlineData("100 100 1600 900", "0 0 1280 720", "91 51 1097 617")]
    [InlineData("0 0 1920 1080", "0 0 1920 1080", "0 0 1920 1080")]
    // A new window has a title above it and the system's bar below.
    [InlineData("43 24 1280 720", "0 0 1366 768", "98 55 1170 658", 72)]
    [InlineData("0 0 1920 1080", "0 0 1920 1080", "137 77 1645 925", 108)]
    [InlineData("0 40 1280 720", "0 0 1280 800", "0 40 1280 720", 72)]
    public void A_window_lies_where_it_can_be_seen(string window, string screens, string place, int bars = 0) =>
        Assert.Equal(Area(place), Area(window).OnOneOf(Areas(screens), bars));

    private static ScreenArea[] Areas(string text) => [.. text.Split(", ").Select(Area)];

    private static ScreenArea Area(string text)
    {
        var numbers = ValueText.Numbers(text, 4);
        return new ScreenArea((int)numbers[0], (int)numbers[1], (int)numbers[2], (int)numbers[3]);
    }
}
