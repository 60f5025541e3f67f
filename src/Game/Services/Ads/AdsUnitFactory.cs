namespace Sixfold.Game.Services;

public static class AdsUnitFactory
{
    public static IAdsUnit GetAdsUnitByType(AdvertisementType type) => type == AdvertisementType.MatchFinished ? new InterstitialAdsUnit() : new RewardedAdsUnit();
}
