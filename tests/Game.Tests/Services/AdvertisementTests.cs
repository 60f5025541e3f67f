using Sixfold.Game.Core;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Core;

namespace Sixfold.Game.Tests.Services;

public sealed class AdvertisementTests
{
    [Fact]
    [Provokes("On Ads finished")]
    public void A_video_tells_its_result_once_also_while_the_game_stands_still()
    {
        using var game = new GameWorld().Start();
        var ads = App.Instance.Get<AdvertisementServiceV3>()!;
        var results = new List<AdvertisementResult>();
        game.World.Clock.Scale = 0;

        Assert.False(ads.ShowVideoAd(AdvertisementType.MatchFinished, null, (_, result) => results.Add(result)));
        Assert.Null(ads.CurrentVideoAd);
        Assert.True(ads.ShowVideoAd(AdvertisementType.Keys1, null, (_, result) => results.Add(result)));
        Assert.False(ads.IsVideoAdReady(AdvertisementType.DoubleReward));
        game.Frames(60, 0.1f);
        Assert.Empty(results);
        game.Frames(60, 0.1f);
        Assert.Equal([AdvertisementResult.FINISHED], results);
        Assert.True(ads.CurrentVideoAd!.IsDone);

        Assert.True(ads.ShowVideoAd(AdvertisementType.DoubleReward, null, (_, result) => results.Add(result)));
        game.Frames(60, 0.1f);
        game.World.FindAll<VideoPanel>().Single().OnCloseClick();
        game.Frames(60, 0.1f);
        Assert.Equal([AdvertisementResult.FINISHED, AdvertisementResult.FAILED], results);
        Assert.True(ads.IsVideoAdReady(AdvertisementType.DoubleReward));
    }
}
