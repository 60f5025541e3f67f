namespace Sixfold.Game.Services;

/// <summary>Gets advertisements and shows them. It tells what becomes of them on the main thread, in a later frame.</summary>
public interface IAdsPlatform
{
    /// <summary>What, of which place of the account, and the number of the error where it is one.</summary>
    event Action<AdsEvent, string, int>? Happened;

    /// <param name="key">Of the publisher's account.</param>
    /// <param name="done">Advertisements may be asked for.</param>
    void Initialize(string key, Action done);

    /// <summary>Answered by <see cref="AdsEvent.Loaded"/> or <see cref="AdsEvent.LoadFailed"/>.</summary>
    void Load(AdsKind kind, string adId);

    /// <summary>One is loaded and not shown yet.</summary>
    bool IsReady(AdsKind kind, string adId);

    /// <summary>Answered by <see cref="AdsEvent.ShowFailed"/>, or by <see cref="AdsEvent.Hidden"/> at its end, after <see cref="AdsEvent.Rewarded"/> if it was earned.</summary>
    void Show(AdsKind kind, string adId);

    /// <summary>A strip at the lower edge.</summary>
    void ShowBanner(string adId);

    void HideBanner(string adId);
}
