using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>What the device and other companies offer. Each has a local stand-in, so the game needs none of them; <see cref="PublisherSettings"/> names others.</summary>
public static class Platforms
{
    private static readonly PerWorld<IStorePlatform> store = new(static () => PublisherSettings.Make<IStorePlatform>(PublisherSettings.Instance.store, static () => new LocalStore()));
    private static readonly PerWorld<IAdsPlatform> ads = new(static () => PublisherSettings.Make<IAdsPlatform>(PublisherSettings.Instance.ads, static () => new LocalAds()));
    private static readonly PerWorld<IAnalyticsPlatform> analytics = new(static () => PublisherSettings.Make<IAnalyticsPlatform>(PublisherSettings.Instance.analytics, static () => new LocalAnalytics()));
    private static readonly PerWorld<IPushPlatform> push = new(static () => new BackendPush());
    private static readonly PerWorld<ISignIn> signIn = new(static () => new BackendSignIn());
    private static readonly PerWorld<IMicrophoneAccess> microphone = new(static () => new LocalMicrophoneAccess());

    public static ref IStorePlatform Store => ref store.Value;

    public static ref IAdsPlatform Ads => ref ads.Value;

    public static ref IAnalyticsPlatform Analytics => ref analytics.Value;

    public static ref IPushPlatform Push => ref push.Value;

    public static ref ISignIn SignIn => ref signIn.Value;

    public static ref IMicrophoneAccess Microphone => ref microphone.Value;
}
