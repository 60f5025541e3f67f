using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A small card of a case that is sold for real money. It leads to the case.</summary>
public sealed class OfferCaseItem : DIBehaviour
{
    /// <summary>Of the case's record.</summary>
    public int caseId;

    public bool is_case;
    public Label? price;

    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly IStoreService storeService = null!;

    private ChestRecord? Chest => DBManager.chestTable.GetRecordById<ChestRecord>(caseId);

    /// <summary>The card goes when its case isn't to be had.</summary>
    public void Init()
    {
        if (Chest?.item is not { ItemType: DBItemType.Chest, isHidden: false })
            Owner.Destroy();
    }

    public void OnInspectClick()
    {
        UISoundType.DefaultButtonClick.Play();
        new CaseOpeningData(caseId).Show(hidesDialogs: true);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        ShowPrice();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => ShowPrice());
    }

    private void ShowPrice()
    {
        if (!is_case || Chest is not { } chest)
            return;
        var product = productsData.FindProductOf(chest.idItem) ?? productsData.premiumCase;
        price.Write(storeService.GetProductInfo(product.ProductID).PriceString);
    }
}
