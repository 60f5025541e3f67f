using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IAdvertisementService"/>
[InjectionAlias(typeof(IAdvertisementService))]
public sealed class AdvertisementServiceV3 : Service, IAdvertisementService
{
    private readonly IAdsUnit rewarded_ads_unit = AdsUnitFactory.GetAdsUnitByType(AdvertisementType.DoubleReward);
    private readonly IAdsUnit interstitial_ads_unit = AdsUnitFactory.GetAdsUnitByType(AdvertisementType.MatchFinished);

    public AdvertisementData? CurrentVideoAd { get; private set; }

    /// <summary>Whoever has paid is spared it.</summary>
    private static bool HasBanner => PublisherSettings.Instance.bannerUnit.Length > 0 && UserDBManager.WasInited && !UserDBManager.user.Current.wasPayment;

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

        // Whatever comes first is the result; who earned the reward closes the video afterwards.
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
        if (HasBanner)
            Platforms.Ads.ShowBanner(PublisherSettings.Instance.bannerUnit);
    }

    public void HideBottomBanner()
    {
        if (HasBanner)
            Platforms.Ads.HideBanner(PublisherSettings.Instance.bannerUnit);
    }

    private IAdsUnit GetUnit(AdvertisementType type) => type == AdvertisementType.MatchFinished ? interstitial_ads_unit : rewarded_ads_unit;
}
