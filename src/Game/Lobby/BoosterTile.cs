using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Sells stronger bullets and armour to a player who has none left.</summary>
public sealed class BoosterTile : DIBehaviour
{
    public PremiumBulletsMonitor? monitor;

    /// <summary>Shown while the player has none of both.</summary>
    public SceneObject? offer;

    public Label? premiumBulletsPriceField;

    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly IStoreService store_service = null!;
    [Inject] private readonly IapProductsSettings products_data = null!;

    private bool IsSold => store_service.GetProductInfo(products_data.doubleArmor.ProductID).Available;

    public void OnPremiumBulletsButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (IsSold)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.PremiumBulletsDialog));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => ShowPrice());
        Subscribe(NotificationType.LanguageChanged, (_, _) => ShowPrice());
        ShowPrice();
    }

    protected override void OnFrame() => offer.SafeSetActive(monitor?.content is not { IsActive: true });

    private void ShowPrice() => premiumBulletsPriceField.Write(
        IsSold ? store_service.GetProductInfo(products_data.doubleArmor.ProductID).PriceString : locale_service.GetString("ids_not_available"));
}
