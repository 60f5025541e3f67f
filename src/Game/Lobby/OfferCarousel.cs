using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>A page for each offer that holds now. It is gone while there is none.</summary>
public sealed class OfferCarousel : DIBehaviour, IPointerEnter, IPointerExit
{
    private const float SecondsOnPage = 6;

    public ScrollPageController? offerPageController;

    [Inject] private readonly IStoreService store_service = null!;
    [Inject] private readonly OffersSettings offers_settings = null!;

    private readonly Dictionary<OfferInfo, ScrollPageItem> offerItems = [];

    private float secondsShown;
    private bool isPointedAt;

    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => isPointedAt = true;

    void IPointerExit.OnPointerExit(PointerEvent pointer) => isPointedAt = false;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => RemoveUnavailable());
        Subscribe(NotificationType.OnBuyDefaultOffer, (_, _) => RemoveUnavailable());
        foreach (var offer in offers_settings.Offers.Where(IsAvailable))
            if (offer.miniPrefab?.Get<ScrollPageItem>() is { } template && offerPageController is not null)
                offerItems[offer] = MakePage(offer, offerPageController.InstantiateItem(template));
        offerPageController?.Init(0);
        Owner.SetActive(offerItems.Count > 0);
    }

    /// <summary>Turns by itself, but not below the pointer: the offer would slip away from the click that it is meant for.</summary>
    protected override void OnFrame()
    {
        secondsShown = isPointedAt ? 0 : secondsShown + World.Clock.Delta;
        if (secondsShown < SecondsOnPage)
            return;
        secondsShown = 0;
        offerPageController?.GoToNextPage(isPingPongType: true);
    }

    /// <summary>Whether the offer can be bought. Until the store is open, that isn't known, and all are shown.</summary>
    private bool IsAvailable(OfferInfo offer) =>
        offers_settings.IsOfferAvailable(offer, DateTime.Now) && (!store_service.IsInitialized() || store_service.GetProductInfo(offer.ProductID).Available);

    private ScrollPageItem MakePage(OfferInfo offer, ScrollPageItem page)
    {
        page.Get<OfferPage>()?.Show(offer);
        page.button?.OnClick.Add(() =>
        {
            UISoundType.DefaultButtonClick.Play();
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
                ViewName.OffersScreen, ViewCreationOptions.NoShroud, Math.Max(0, offerPageController!.GetItemIndex(page))));
        });
        return page;
    }

    private void RemoveUnavailable()
    {
        foreach (var (offer, page) in offerItems.Where(item => !IsAvailable(item.Key)).ToList())
        {
            offerPageController?.RemoveItemFromList(page);
            page.Owner.Destroy();
            offerItems.Remove(offer);
        }
        Owner.SetActive(offerItems.Count > 0);
    }
}
