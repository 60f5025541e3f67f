namespace Sixfold.Game.Services;

/// <summary>A place of the advertisers' account that advertisements are loaded for and shown from, one after the other.</summary>
public interface IAdsUnit
{
    event Action? AdsLoaded;

    /// <summary>The viewer earned the reward.</summary>
    event Action? AdsShowed;

    /// <summary>It couldn't be shown.</summary>
    event Action? AdsFailed;

    event Action? AdsStarted;

    /// <summary>The player closed it, whether after all of it or before.</summary>
    event Action? AdsDismissed;

    string AdsId { get; }

    void InitializeAds(string adId);

    void PlayAds();

    bool IsAdsReady();
}
