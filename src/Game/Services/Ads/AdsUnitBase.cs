/*
 * Loads one advertisement ahead for a single id, shows it on request and turns platform events
 * into its own. InitializeAds must come first: it sets the id, subscribes and starts the first
 * load. After that OnHappened keeps the cycle going, loading again after a failure or once an
 * advertisement is hidden.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Keeps the next advertisement at hand, and asks for it less and less often while there is none.</summary>
public abstract class AdsUnitBase : IAdsUnit
{
    /// <summary>The waits between two tries double until here.</summary>
    private const int MostDoublings = 6;

    /// <summary>
    /// Failed loads in a row; a successful load sets it back to 0.
    /// </summary>
    private int retry_attempt;

    public event Action? AdsLoaded;

    public event Action? AdsShowed;

    public event Action? AdsFailed;

    public event Action? AdsStarted;

    public event Action? AdsDismissed;

    public string AdsId { get; private set; } = "";

    protected abstract AdsKind Kind { get; }

    /// <param name="adId">Empty for a place that nobody has booked: it is never ready.</param>
    public void InitializeAds(string adId)
    {
        AdsId = adId;
        // Removed before it is added, so that a repeated call doesn't handle each event twice. An
        // empty id leaves the unit unsubscribed.
        Platforms.Ads.Happened -= OnHappened;
        if (adId.Length == 0)
            return;
        Platforms.Ads.Happened += OnHappened;
        LoadAd();
    }

    public virtual void PlayAds()
    {
        if (IsAdsReady())
            Platforms.Ads.Show(Kind, AdsId);
    }

    public bool IsAdsReady() => AdsId.Length > 0 && Platforms.Ads.IsReady(Kind, AdsId);

    /// <summary>
    /// Lets derived classes raise AdsStarted, since an event can be invoked only by the class that
    /// declares it.
    /// </summary>
    protected void Start() => AdsStarted?.Invoke();

    private void LoadAd() => Platforms.Ads.Load(Kind, AdsId);

    private void OnHappened(AdsEvent what, string adId, int error)
    {
        // The platform's event is shared, so events for other ids are ignored.
        if (adId != AdsId)
            return;
        switch (what)
        {
            case AdsEvent.Loaded:
                retry_attempt = 0;
                AdsLoaded?.Invoke();
                break;
            case AdsEvent.LoadFailed:
                Log.Error($"OnAdFailedEvent {adId} error {error}");
                retry_attempt++;
                // The delay doubles with each failure: 2, 4, 8 and so on up to 64 from the sixth
                // on.
                App.Instance.Get<DelayedCallService>()!.DelayedCall(1 << Math.Min(MostDoublings, retry_attempt), LoadAd);
                break;
            case AdsEvent.ShowFailed:
                Log.Error($"OnAdFailedToDisplayEvent {adId} error {error}");
                LoadAd();
                AdsFailed?.Invoke();
                break;
            case AdsEvent.Rewarded:
                AdsShowed?.Invoke();
                break;
            case AdsEvent.Hidden:
                AdsDismissed?.Invoke();
                LoadAd();
                break;
        }
    }
}
