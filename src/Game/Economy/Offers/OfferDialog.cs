using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A single offer. Closing it, or buying it, leads to the next that the player hasn't bought.</summary>
public sealed class OfferDialog : BaseViewController
{
    /// <summary>Where the card lies.</summary>
    public RectTransform? place;

    [Inject] private readonly OffersSettings offersSettings = null!;

    private OfferInfo? currentOfferInfo;

    /// <param name="data">The product's id.</param>
    public override void InitWithData(object? data)
    {
        if (data is not string product || Array.Find(offersSettings.Offers, offer => offer.ProductID == product) is not { fullPrefab: { } template } offer)
            return;
        place?.DestroyChildren();
        currentOfferInfo = offer;
        template.Copy(place).Get<OfferItem>()?.Show(offer);
    }

    public OfferInfo? GetNotBoughtOffer(OfferInfo except) => Array.Find(offersSettings.Offers, offer =>
        offer.sortingOrder > except.sortingOrder && offer.ProductID != except.ProductID
        && offersSettings.IsOfferAvailable(offer, DateTime.Now) && !offersSettings.IsOfferBought(offer));

    public void OnCloseClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (currentOfferInfo is { } shown && GetNotBoughtOffer(shown) is { } next)
            InitWithData(next.ProductID);
        else
            CloseAndShowOthers();
    }

    public override void OnShroudClicked() => OnCloseClick();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnBuyDefaultOffer, (_, sent) =>
        {
            if (sent?.GetData is OfferInfo bought && bought.ProductID == currentOfferInfo?.ProductID)
                OnCloseClick();
        });
        GiveWayToParty(CloseAndShowOthers);
    }
}
