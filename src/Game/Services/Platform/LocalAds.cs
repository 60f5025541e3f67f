namespace Sixfold.Game.Services;

/// <summary>Has only the game itself to advertise, for whoever wants the reward. Nothing comes between a match and the lobby.</summary>
public sealed class LocalAds : IAdsPlatform
{
    private bool isPlaying;

    /// <summary>False plays a device without any advertisement.</summary>
    public bool HasAds { get; set; } = true;

    public bool IsReady(AdvertisementType type) => HasAds && !isPlaying && type is not (AdvertisementType.MatchFinished or AdvertisementType.FightBanner);

    public void Play(AdvertisementType type, Action<bool> done)
    {
        isPlaying = true;
        VideoPanel.Play(hasEarned => NextFrame.Call(() =>
        {
            isPlaying = false;
            done(hasEarned);
        }));
    }

    public void ShowBanner() { }

    public void HideBanner() { }
}
