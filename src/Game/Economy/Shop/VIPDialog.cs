using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Sells VIP, which lasts for good.</summary>
public sealed class VIPDialog : BaseViewController
{
    public Label? priceField;

    [Inject] private readonly IapProductsSettings products_data = null!;
    [Inject] private readonly IStoreService store_service = null!;
    [Inject] private readonly ILocaleService locale_service = null!;

    public void OnTryFreeButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (UserDBManager.user.Current.vipStatus)
            CloseWithSound();
        else
            store_service.Offer(products_data.vipSubscription.ProductID, OnBought);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        ShowPrice();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => ShowPrice());
        GiveWayToParty(() => CloseItself());
    }

    private void OnBought()
    {
        CloseWithSound();
        App.Instance.Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale_service, "ids_vip", "ids_buy_complete", "ids_vip_cash"));
    }

    private void ShowPrice()
    {
        var vip = store_service.GetProductInfo(products_data.vipSubscription.ProductID);
        priceField.Write(vip.Available ? vip.PriceString : locale_service.GetString("ids_not_available"));
    }

    /// <summary>Over the bus, as the result of a match waits for it.</summary>
    private static void CloseWithSound()
    {
        UISoundType.ClosePlayerProfile.Play();
        App.Instance.Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.VIPDialog, false));
    }
}
