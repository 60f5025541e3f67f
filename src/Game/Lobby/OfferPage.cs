using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The small card of an offer.</summary>
public sealed class OfferPage : DIBehaviour
{
    public Label? title, price;

    /// <summary>Of the first thing in it.</summary>
    public Image? picture;

    /// <summary>The amounts of currency in it; one that holds none is hidden.</summary>
    public Label? cash, gold, keys;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IStoreService storeService = null!;

    private OfferInfo? shown;

    public void Show(OfferInfo offer)
    {
        shown = offer;
        title.Write(localeService.GetString($"ids_product_{offer.ProductID}"));
        price.Write(storeService.GetProductInfo(offer.ProductID).PriceString);
        if (offer.inventoryItems is [{ item: { } first }, ..] && DBManager.itemTable.GetRecordById<ItemRecord>(first.id) is { } item)
            picture?.Sprite = ItemPictures.Icon(item);
        foreach (var (amount, count) in ((Label?, int)[])[(cash, offer.softCurrency), (gold, offer.hardCurrency), (keys, offer.keysCurrency)])
        {
            amount.Write(count.ToString(CultureInfo.InvariantCulture));
            amount?.Transform.Parent?.Owner.SetActive(count > 0);
        }
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.LanguageChanged, (_, _) => ShowAgain());
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => ShowAgain());
    }

    private void ShowAgain()
    {
        if (shown is not null)
            Show(shown);
    }
}
