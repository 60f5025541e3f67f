using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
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
    public Button? premiumBulletsButton;

    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;

    public void OnBuyMedpackClick() => Buy(productsData.killScreenMedpack.ProductID, GiveMedkits);

    public void OnPremiumBulletsButtonClick() => Buy(productsData.doubleArmor.ProductID, StartBooster);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        var medpack = storeService.GetProductInfo(productsData.killScreenMedpack.ProductID);
        medpackContainer?.SetActive(medpack.Available);
        medpackPriceField.Write(medpack.PriceString);
        medpackCountField.Write($"×{productsData.killScreenMedpack.pack.count}");
        var bullets = storeService.GetProductInfo(productsData.doubleArmor.ProductID);
        premiumBulletsPriceField.Write(bullets.Available ? bullets.PriceString : localeService.GetString("ids_not_available"));
        premiumBulletsCountField.Write($"×{productsData.doubleArmor.bulletsCount}");
        premiumBulletsButton?.Interactable = bullets.Available;
    }

    private void Buy(string product, Action give)
    {
        UISoundType.DefaultButtonClick.Play();
        if (!storeService.GetProductInfo(product).Available)
            return;
        // Paid is paid: whatever became of the menu meanwhile.
        var app = App.Instance;
        app.Dispatch(NotificationType.UiBlockingOperationStart, new UiBlockingNotificationParams(product));
        storeService.BuyProduct(
            product,
            _ =>
            {
                End();
                give();
                app.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.KillScreenIAPConfirmation));
            },
            _ => End());

        void End() => app.Dispatch(NotificationType.UiBlockingOperationEnd, new UiBlockingNotificationParams(product));
    }

    /// <summary>With the medkit itself for who has none at hand.</summary>
    private void GiveMedkits()
    {
        var pack = productsData.killScreenMedpack.pack;
        var user = UserDBManager.user.Current;
        if (DBManager.consumableTable.FirstOrDefault(one => one.idItemAmmo == pack.item?.id) is not { } medkit)
            return;
        UserDBManager.SaveTogether(() =>
        {
            UserDBManager.user.AddItemToUser(medkit.idItem, 1);
            UserDBManager.user.AddItemToUser(medkit.idItemAmmo, pack.count);
            user.idMedKitSlot = medkit.id;
            user.Save();
        });
        App.Instance.Dispatch(NotificationType.OnBuyInventoryItemInGame, BuyInventoryItemParams.Create([new BoughtItem { itemID = medkit.idItem, count = pack.count }]));
    }

    private void StartBooster()
    {
        var user = UserDBManager.user.Current;
        user.StartDoubleArmorBooster(TimeSpan.FromSeconds(productsData.doubleArmor.armorDuration), productsData.doubleArmor.bulletsCount);
        user.Save();
    }
}
