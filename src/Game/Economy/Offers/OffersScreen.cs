/*
 * Builds a carousel page for each offer available now, and keeps offerItems in step with the
 * pages. InitWithData fills both. After that, offers leave when they are bought or when the store
 * turns out not to sell them, and the screen closes once offerItems is empty.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>All offers of the day, to leaf through.</summary>
public sealed class OffersScreen : BaseViewController
{
    private const float SecondsToPage = 0.2f;
    private const float SecondsBetweenTicks = 0.1f;

    public ScrollPageController? spc;

    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly OffersSettings offersSettings = null!;

    private readonly Dictionary<OfferInfo, ScrollPageItem> offerItems = [];

    /// <param name="data">The page to show.</param>
    public override void InitWithData(object? data)
    {
        if (spc is null)
            return;
        spc.soundPlayMinInterval = SecondsBetweenTicks;
        spc.onPlaySound.Add(static () => UISoundType.DefaultScrollTick.Play());
        AddOffers(spc);
        CallLater(() => spc.GoToItem(data as int? ?? 0), SecondsToPage);
    }

    public void OnCloseClick()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseAndShowOthers();
    }

    public override void OnShroudClicked() => OnCloseClick();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => RemoveUnavailable());
        // A page that was bought takes itself out of the carousel.
        Subscribe(NotificationType.OnBuyDefaultOffer, (_, sent) =>
        {
            // Remove is false for an offer that has no page here, so buying such an offer doesn't
            // close the screen.
            if (sent?.GetData is OfferInfo bought && offerItems.Remove(bought) && offerItems.Count == 0)
                OnCloseClick();
        });
        GiveWayToParty(OnCloseClick);
    }

    private void AddOffers(ScrollPageController pages)
    {
        var now = DateTime.Now;
        foreach (var offer in offersSettings.Offers.Where(offer => offersSettings.IsOfferAvailable(offer, now)))
        {
            // The template is the page on the offer's prefab, and its copy must yield an OfferItem
            // again, because card is used without a check. Offers without a template are skipped.
            if (offer.fullPrefab?.Get<OfferItem>()?.spi is not { } template)
                continue;
            var page = pages.InstantiateItem(template);
            offerItems.Add(offer, page);
            var card = page.Get<OfferItem>()!;
            card.spc = pages;
            card.Show(offer);
        }
        pages.Init(0);
        RemoveUnavailable();
    }

    /// <summary>Removes offers that the store doesn't sell. Until the store is open, that isn't known, and all stay.</summary>
    private void RemoveUnavailable()
    {
        // While IsInitialized is false the filter matches nothing. ToList finishes the filtering
        // before the loop takes entries out of the same dictionary.
        foreach (var (offer, page) in offerItems.Where(one => storeService.IsInitialized() && !storeService.GetProductInfo(one.Key.ProductID).Available).ToList())
        {
            spc?.RemoveItemFromList(page);
            page.Owner.Destroy();
            offerItems.Remove(offer);
        }
        // Also true when AddOffers found nothing to show: the screen then closes during
        // InitWithData.
        if (offerItems.Count == 0)
            OnCloseClick();
    }
}
