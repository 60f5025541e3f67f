using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Shows advertisements for rewards.</summary>
public interface IAdvertisementService : IService
{
    /// <summary>The one started last; null before the first.</summary>
    AdvertisementData? CurrentVideoAd { get; }

    bool IsVideoAdReady(AdvertisementType type);

    /// <summary>True when it starts; <paramref name="onResult"/> then comes once, later. False calls nobody back.</summary>
    bool ShowVideoAd(AdvertisementType type, Action? onStarted, Action<AdvertisementType, AdvertisementResult>? onResult);

    /// <summary>Not for players who have paid.</summary>
    void ShowBottomBanner();

    void HideBottomBanner();
}
