using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>Has only the game itself to advertise, and always one more card of it.</summary>
public sealed class LocalAds : IAdsPlatform
{
    private SceneObject? banner;
    private bool isPlaying;

    public event Action<AdsEvent, string, int>? Happened;

    /// <summary>False plays a device without any advertisement.</summary>
    public bool HasAds { get; set; } = true;

    public void Initialize(string key, Action done) => NextFrame.Call(done);

    public void Load(AdsKind kind, string adId) => NextFrame.Call(() => Happened?.Invoke(AdsEvent.Loaded, adId, 0));

    public bool IsReady(AdsKind kind, string adId) => HasAds && !isPlaying;

    public void Show(AdsKind kind, string adId)
    {
        isPlaying = true;
        VideoPanel.Play(kind == AdsKind.Rewarded, isWatched => NextFrame.Call(() =>
        {
            isPlaying = false;
            if (isWatched && kind == AdsKind.Rewarded)
                Happened?.Invoke(AdsEvent.Rewarded, adId, 0);
            Happened?.Invoke(AdsEvent.Hidden, adId, 0);
        }));
    }

    public void ShowBanner(string adId)
    {
        if (banner.Exists())
            return;
        banner = World.Current.Content.Load<SceneObject>("Ui/Front/Banner")!.Copy();
        World.Current.Keep(banner);
    }

    public void HideBanner(string adId)
    {
        if (banner.Exists())
            banner.Destroy();
        banner = null;
    }
}
