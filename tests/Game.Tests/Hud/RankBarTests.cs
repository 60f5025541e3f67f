/*
 * Fills the rank bar of the result screen and counts how often it announces a new level. From 212
 * the first threshold of 250 is 38 points away, so 38 reaches it exactly, while 400 leads to 612
 * and passes 600 too.
 */
using Sixfold.Engine;
using Sixfold.Game.Hud;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Hud;

public sealed class RankBarTests
{
    /// <summary>Also one that is reached with the last point, and on a slow machine.</summary>
    [Theory]
    [InlineData(212, 30, 0)]
    [InlineData(212, 38, 1)]
    [InlineData(212, 41, 1)]
    [InlineData(212, 400, 2)]
    public void Each_rank_on_the_way_is_celebrated(int rating, int gain, int ranks)
    {
        using var game = new PlayerGame();
        var screen = game.World.Content.Load<SceneObject>("Screens/GameInfoScreen")!.Copy(Canvas.Make("Screen").Transform);
        screen.FindDeep("Result")!.SetActive(true);
        screen.FindDeep("Rating")!.SetActive(true);
        game.World.Step(0.02f);
        var bar = screen.FindDeep("RankBar")!.Get<ProgressSliderController>()!;
        var celebrated = 0;
        bar.OnLevelUp += () => celebrated++;
        bar.InitProgressSlider([new LevelInfo(1, 0, 250), new LevelInfo(2, 250, 600), new LevelInfo(3, 600, 1000), new LevelInfo(4, 1000, -1)], 1, rating);
        bar.AddValue(gain);
        // Steps of 0.2 imitate five frames a second; 60 of them give the bar 12 seconds to run
        // through.
        for (var i = 0; i < 60; i++)
            game.World.Step(0.2f);
        Assert.Equal(ranks, celebrated);
    }
}
