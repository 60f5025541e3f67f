using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Has nothing to advertise: a rewarded video is a short wait, and nothing comes between a match and the lobby.</summary>
public sealed class LocalAds : IAdsPlatform
{
    private const float Seconds = 3;

    private bool isPlaying;

    /// <summary>False plays a device without any advertisement.</summary>
    public bool HasAds { get; set; } = true;

    public bool IsReady(AdvertisementType type) => HasAds && !isPlaying && type is not (AdvertisementType.MatchFinished or AdvertisementType.FightBanner);

    public void Play(AdvertisementType type, Action<bool> done)
    {
        isPlaying = true;
        Log.Info($"An advertisement would show now: {type}");
        App.Instance.Get<DelayedCallService>()!.DelayedCall(Seconds, () =>
        {
            isPlaying = false;
            done(true);
        });
    }

    public void ShowBanner() { }

    public void HideBanner() { }
}
