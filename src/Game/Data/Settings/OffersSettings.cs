using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The limited offers, and which of them the player has bought.</summary>
public sealed class OffersSettings : DataAsset, ISettings
{
    private static readonly ProfileList<OfferDBList> boughtOffersList = new(user => user.boughtOffers);

    [Authored] private OfferInfo[] defaultOffers = [];

    /// <summary>A new array in the order of display.</summary>
    public OfferInfo[] Offers => defaultOffers.OrderBy(offer => offer.sortingOrder).ToArray();

    /// <summary>What the player's record keeps; the caller stores it there after <see cref="AddBoughtOffer"/>.</summary>
    public string BoughtOffersJson => boughtOffersList.ToJson();

    public bool IsOfferAvailable(OfferInfo offerInfo, DateTime now) =>
        offerInfo.startDate < now && now < offerInfo.endDate
        && UserDBManager.user.Rank >= offerInfo.rank
        && !(offerInfo.disposable && IsOfferBought(offerInfo));

    /// <summary>The offer that greets the player, another each day. Null when none is left for the player.</summary>
    /// <param name="now">Local time.</param>
    /// <param name="hasNews">Whether the player could do something with what is in an offer.</param>
    public OfferInfo? FindOfferOfDay(DateTime now, Predicate<OfferInfo> hasNews)
    {
        var left = Array.FindAll(Offers, offer => IsOfferAvailable(offer, now) && !IsOfferBought(offer) && hasNews(offer));
        return left.Length == 0 ? null : left[DateOnly.FromDateTime(now).DayNumber % left.Length];
    }

    public bool IsOfferBought(OfferInfo offerInfo) => Find(offerInfo)?.boughtCount > 0;

    public void AddBoughtOffer(OfferInfo offerInfo)
    {
        if (string.IsNullOrEmpty(offerInfo.offerID))
            throw new ArgumentException("offerID can't be empty");

        if (Find(offerInfo) is { } known)
            known.boughtCount++;
        else
            boughtOffersList.Value.offers.Add(new OfferDBItem { offerID = offerInfo.offerID, boughtCount = 1 });
    }

    private static OfferDBItem? Find(OfferInfo offer) => boughtOffersList.Value.offers.Find(known => known.offerID == offer.offerID);
}
