namespace Sixfold.Game.Services;

/// <summary>Shows advertisements.</summary>
public interface IAdsPlatform
{
    bool IsReady(AdvertisementType type);

    /// <param name="type">Must be ready.</param>
    /// <param name="done">Once, in a later frame: whether the viewer earned the reward.</param>
    void Play(AdvertisementType type, Action<bool> done);

    void ShowBanner();

    void HideBanner();
}
