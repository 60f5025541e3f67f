using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Sells bullets that hit harder, together with armour that holds twice as long.</summary>
public sealed class PremiumBulletsDialog : BaseViewController
{
    public Label? premiumBulletsPriceField;

    /// <summary>What the pack holds.</summary>
    public Label? shotsText, hoursText;

    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly ILocaleService localeService = null!;

    public void OnTryFreeButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        storeService.Offer(productsData.doubleArmor.ProductID, () =>
        {
            UISoundType.ClosePlayerProfile.Play();
            if (this.Exists())
                CloseItself();
        });
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        var pack = productsData.doubleArmor;
        shotsText.Write(localeService.Format("ids_bullets_shots", pack.bulletsCount));
        hoursText.Write(localeService.Format("ids_bullets_armor", TimeSpan.FromSeconds(pack.armorDuration).TotalHours));
        CheckIAPData();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => CheckIAPData());
        GiveWayToParty(() => CloseItself());
    }

    private void CheckIAPData()
    {
        var product = storeService.GetProductInfo(productsData.doubleArmor.ProductID);
        premiumBulletsPriceField.Write(product.Available ? product.PriceString : localeService.GetString("ids_not_available"));
    }
}
