using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;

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

    /// <summary>Only where a publisher has booked it.</summary>
    [Fact]
    [Provokes("On Ads finished")]
    public void What_follows_a_match_rewards_nobody_and_can_be_closed_at_once()
    {
        using var game = new GameWorld(("Settings/Publisher.xml", """<PublisherSettings rewardedUnit="own" interstitialUnit="after"/>""")).Start();
        game.Frames(3);
        var ads = App.Instance.Get<AdvertisementServiceV3>()!;
        var results = new List<AdvertisementResult>();
        Assert.True(ads.ShowVideoAd(AdvertisementType.MatchFinished, () => Assert.Fail("Nothing to be earned starts."), (_, result) => results.Add(result)));
        game.Frames(5);
        game.World.FindAll<VideoPanel>().Single().OnCloseClick();
        game.Frames(20);
        Assert.Equal([AdvertisementResult.FAILED], results);
    }

    [Fact]
    [Provokes("OnAdFailedEvent")]
    public void What_cannot_be_loaded_is_tried_less_and_less_often()
    {
        using var game = new GameWorld().Start();
        var advertisers = new SilentAds(game.World);
        Platforms.Ads = advertisers;
        var unit = AdsUnitFactory.GetAdsUnitByType(AdvertisementType.Keys1);
        unit.InitializeAds("video");
        game.Frames(2000, 0.1f);
        var waits = advertisers.Tries.Zip(advertisers.Tries.Skip(1), static (before, next) => Math.Round(next - before));
        Assert.Equal([2, 4, 8, 16, 32, 64, 64], waits);
        Assert.False(unit.IsAdsReady());
    }

    [Fact]
    public void The_strip_goes_also_from_whoever_pays_under_it_and_never_comes_back_to_him()
    {
        using var game = new PlayerGame();
        var ads = App.Instance.Get<AdvertisementServiceV3>()!;
        PublisherSettings.Instance.bannerUnit = "strip";
        ads.ShowBottomBanner();
        Assert.NotNull(game.World.Find("Banner"));
        game.User.wasPayment = true;
        ads.HideBottomBanner();
        Assert.Null(game.World.Find("Banner"));
        ads.ShowBottomBanner();
        Assert.Null(game.World.Find("Banner"));
    }

    /// <summary>Never has any.</summary>
    private sealed class SilentAds(World world) : IAdsPlatform
    {
        public event Action<AdsEvent, string, int>? Happened;

        public List<double> Tries { get; } = [];

        public void Initialize(string key, Action done) => done();

        public void Load(AdsKind kind, string adId)
        {
            Tries.Add(world.Clock.RealNow);
            Scheduler.After(0, () => Happened?.Invoke(AdsEvent.LoadFailed, adId, 204));
        }

        public bool IsReady(AdsKind kind, string adId) => false;

        public void Show(AdsKind kind, string adId) { }

        public void ShowBanner(string adId) { }

        public void HideBanner(string adId) { }
    }
}
