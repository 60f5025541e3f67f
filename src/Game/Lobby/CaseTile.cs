using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>A case that can be opened from the lobby, with what it costs.</summary>
public sealed class CaseTile : DIBehaviour
{
    public LobbyCase which;

    public Image? picture, glow, priceIcon;
    public Label? price;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IStoreService storeService = null!;

    /// <summary>The id of the case's record.</summary>
    public static int IdOf(LobbyCase which) => which switch
    {
        LobbyCase.Rare => ChestsData.Instance.GetChestByRarity(ItemRarity.Rare),
        LobbyCase.Premium => ChestsData.Instance.GetPremiumChest,
        _ => ChestsData.Instance.GetAdChest,
    };

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => Show());
        Subscribe(NotificationType.LanguageChanged, (_, _) => Show());
        Subscribe(NotificationType.NewItemsChanged, (_, _) => Show());
        Subscribe(NotificationType.OnCaseClose, (_, _) => Show());
        Show();
    }

    private void Show()
    {
        if (DBManager.chestTable.GetRecordById<ChestRecord>(IdOf(which))?.item is not { } item)
            return;
        picture?.Sprite = ItemPictures.Icon(item);
        glow?.Color = RarityColors.Instance.GetColorByType(item.ItemRarity).WithAlpha(0.35f);
        var isForCurrency = which == LobbyCase.Rare && !CaseUnlock.IsFree;
        priceIcon?.Owner.SetActive(isForCurrency);
        priceIcon?.Sprite = isForCurrency ? ResourcesConfigs.Instance.GetIconByType(item.MoneyType) : null;
        foreach (var part in (Graphic?[])[price, priceIcon])
            if (isForCurrency)
                part?.Color = ResourcesConfigs.Instance.GetColorByType(item.MoneyType);
        price.Write(which switch
        {
            LobbyCase.Rare when isForCurrency => item.cost.ToString(CultureInfo.InvariantCulture),
            // Nothing where the store doesn't sell it.
            LobbyCase.Premium => storeService.GetProductInfo(ChestsData.Instance.premiumChest.ProductID).PriceString,
            LobbyCase.Rare => localeService.GetString("ids_free"),
            _ => localeService.GetString("ids_watch_ad"),
        });
    }
}
