using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IAdvertisementService"/>
[InjectionAlias(typeof(IAdvertisementService))]
public sealed class AdvertisementServiceV3 : Service, IAdvertisementService
{
    public AdvertisementData? CurrentVideoAd { get; private set; }

    /// <summary>Whoever has paid is spared it.</summary>
    private static bool HasBanner => UserDBManager.WasInited && !UserDBManager.user.Current.wasPayment;

    public bool IsVideoAdReady(AdvertisementType type) => Platforms.Ads.IsReady(type);

    public bool ShowVideoAd(AdvertisementType type, Action? onStarted, Action<AdvertisementType, AdvertisementResult>? onResult)
    {
        if (!IsVideoAdReady(type))
            return false;
        var ad = CurrentVideoAd = new AdvertisementData(type);
        if (type != AdvertisementType.MatchFinished)
            onStarted?.Invoke();
        Platforms.Ads.Play(type, hasEarned =>
        {
            var result = hasEarned && type != AdvertisementType.MatchFinished ? AdvertisementResult.FINISHED : AdvertisementResult.FAILED;
            ad.OnAdvertisementFinished(result);
            onResult?.Invoke(type, result);
        });
        return true;
    }

    public void ShowBottomBanner()
    {
        if (HasBanner)
            Platforms.Ads.ShowBanner();
    }

    public void HideBottomBanner()
    {
        if (HasBanner)
            Platforms.Ads.HideBanner();
    }
}
