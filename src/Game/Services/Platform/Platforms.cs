namespace Sixfold.Game.Services;

/// <summary>What the device and other companies offer. Each has a local stand-in, so the game needs none of them.</summary>
public static class Platforms
{
    public static IStorePlatform Store { get; set; } = new LocalStore();

    public static IAdsPlatform Ads { get; set; } = new LocalAds();

    public static IAnalyticsPlatform Analytics { get; set; } = new LocalAnalytics();

    public static IPushPlatform Push { get; set; } = new BackendPush();

    public static ISignIn SignIn { get; set; } = new BackendSignIn();

    public static IMicrophoneAccess Microphone { get; set; } = new LocalMicrophoneAccess();
}
