using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A single offer. The others are found in the lobby.</summary>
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

    public void OnCloseClick()
    {
        UISoundType.DefaultButtonClick.Play();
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
        // The player has pressed something before he could see the offer, such as "Play", and is on his way. What that hid stays hidden.
        Subscribe(NotificationType.ShowView, (_, _) =>
        {
            if (!IsSeen)
                CloseItself(instant: true);
        });
    }
}
