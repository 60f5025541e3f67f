using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The card that leads to the VIP dialog. A player who is VIP doesn't see it.</summary>
public sealed class SubscribeShopItem : DIBehaviour
{
    public Label? priceText;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly IStoreService storeService = null!;

    public IProductData? IAPData { get; private set; }

    public void OnVIPButtonClick()
    {
        UISoundType.ClosePlayerProfile.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.VIPDialog));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        CheckIAPProducts();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, sent) =>
        {
            if (sent?.GetData is true)
                CheckIAPProducts();
        });
        Subscribe(NotificationType.OnVIPWasAdded, (_, _) => CheckIAPProducts());
        Subscribe(NotificationType.OnVIPWasRemoved, (_, _) => CheckIAPProducts());
    }

    private void CheckIAPProducts()
    {
        IAPData = storeService.GetProductInfo(productsData.vipSubscription.ProductID);
        Owner.SetActive(IAPData.Available && !UserDBManager.user.Current.vipStatus);
        priceText.Write(IAPData.Available ? IAPData.PriceString : localeService.GetString("ids_not_available"));
    }
}
