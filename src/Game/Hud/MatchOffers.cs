using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What can be bought for real money in the middle of a match: medkits, and bullets that hit harder together with a shield.</summary>
public sealed class MatchOffers : DIBehaviour
{
    public SceneObject? medpackContainer;
    public Label? medpackPriceField;
    public Label? medpackCountField;
    public Label? premiumBulletsPriceField;
    public Label? premiumBulletsCountField;

    /// <summary>How long the shield lasts.</summary>
    public Label? premiumShieldTimeField;

    public Button? premiumBulletsButton;

    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;

    public void OnBuyMedpackClick() => Buy(productsData.killScreenMedpack);

    public void OnPremiumBulletsButtonClick() => Buy(productsData.doubleArmor);

    protected override void OnEnable()
    {
        var medpack = storeService.GetProductInfo(productsData.killScreenMedpack.ProductID);
        medpackContainer?.SetActive(medpack.Available);
        medpackPriceField.Write(medpack.PriceString);
        medpackCountField.Write($"x{productsData.killScreenMedpack.pack.count}");
        var bullets = storeService.GetProductInfo(productsData.doubleArmor.ProductID);
        premiumBulletsPriceField.Write(bullets.Available ? bullets.PriceString : localeService.GetString("ids_not_available"));
        premiumBulletsCountField.Write($"x{productsData.doubleArmor.bulletsCount}");
        var time = TimeSpan.FromSeconds(productsData.doubleArmor.armorDuration);
        var words = time switch { { TotalHours: < 1 } => "ids_minutes", { Minutes: 0 } => "ids_time_count4", _ => "ids_time_count2" };
        premiumShieldTimeField.Write(localeService.Format(words, time.TotalHours < 1 ? time.Minutes : (int)time.TotalHours, time.Minutes));
        premiumBulletsButton?.Interactable = bullets.Available;
    }

    private void Buy(IAPProductSettings product)
    {
        UISoundType.DefaultButtonClick.Play();
        storeService.Offer(product.ProductID, static () =>
            App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.KillScreenIAPConfirmation)));
    }
}
