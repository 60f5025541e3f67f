using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IAdvertisementService"/>
[InjectionAlias(typeof(IAdvertisementService))]
public sealed class AdvertisementServiceV3 : Service, IAdvertisementService
{
    private readonly IAdsUnit rewarded_ads_unit = AdsUnitFactory.GetAdsUnitByType(AdvertisementType.DoubleReward);
    private readonly IAdsUnit interstitial_ads_unit = AdsUnitFactory.GetAdsUnitByType(AdvertisementType.MatchFinished);

    private bool isBannerShown;

    public AdvertisementData? CurrentVideoAd { get; private set; }

    public override void Run()
    {
        base.Run();
        var publisher = PublisherSettings.Instance;
        Platforms.Ads.Initialize(publisher.adsKey, () =>
        {
            rewarded_ads_unit.InitializeAds(publisher.rewardedUnit);
            interstitial_ads_unit.InitializeAds(publisher.interstitialUnit);
        });
    }

    public bool IsVideoAdReady(AdvertisementType type) => type != AdvertisementType.FightBanner && GetUnit(type).IsAdsReady();

    public bool ShowVideoAd(AdvertisementType type, Action? onStarted, Action<AdvertisementType, AdvertisementResult>? onResult)
    {
        if (!IsVideoAdReady(type))
            return false;
        var unit = GetUnit(type);
        var ad = CurrentVideoAd = new AdvertisementData(type);
        unit.AdsStarted += onStarted;
        unit.AdsShowed += Reward;
        unit.AdsFailed += Fail;
        unit.AdsDismissed += Fail;
        unit.PlayAds();
        unit.AdsStarted -= onStarted;
        return true;

        void Reward() => Finish(AdvertisementResult.FINISHED);

        void Fail() => Finish(AdvertisementResult.FAILED);

        // Only the first result counts: after earning the reward the player also closes the video.
        void Finish(AdvertisementResult result)
        {
            unit.AdsShowed -= Reward;
            unit.AdsFailed -= Fail;
            unit.AdsDismissed -= Fail;
            ad.OnAdvertisementFinished(result);
            onResult?.Invoke(type, result);
        }
    }

    public void ShowBottomBanner()
    {
        var place = PublisherSettings.Instance.bannerUnit;
        if (place.Length == 0 || !UserDBManager.WasInited || UserDBManager.user.Current.wasPayment)
            return;
        isBannerShown = true;
        Platforms.Ads.ShowBanner(place);
    }

    public void HideBottomBanner()
    {
        // Hide the banner also for a player who has paid while it was shown.
        if (!isBannerShown)
            return;
        isBannerShown = false;
        Platforms.Ads.HideBanner(PublisherSettings.Instance.bannerUnit);
    }

    private IAdsUnit GetUnit(AdvertisementType type) => type == AdvertisementType.MatchFinished ? interstitial_ads_unit : rewarded_ads_unit;
}
