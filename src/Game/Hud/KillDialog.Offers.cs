using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <content>What is sold between two lives: one gun of the store, and a small shop for the game's own money.</content>
public sealed partial class KillDialog
{
    /// <summary>Seconds that the shop gives whoever opens it.</summary>
    private const float ShopTime = 16;

    private static readonly Predicate<IDialogController> IsDialog = static view => view is BaseViewController { ViewType: ViewType.Dialog or ViewType.Notification };

    public SceneObject? gunItemContainer;
    public ArsenalWeaponItem? gunsItemPrefab;
    public CustomizePanel? customize_panel;

    /// <summary>Lies between the shop and the rest.</summary>
    public SceneObject? customize_panel_bg;

    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly IDialogsService dialogsService = null!;

    private bool IsShopOpen => customize_panel is { IsShopOpen: true };

    /// <summary>Something lies over the death screen that keys may be meant for.</summary>
    private bool IsCovered => FrontLayer.IsTaken || dialogsService.IsAnyOpen(IsDialog);

    public void ShowIngameShop()
    {
        UISoundType.DefaultButtonClick.Play();
        customize_panel_bg.SafeSetActive(true);
        customize_panel?.Open(null);
        RespawnLater(ShopTime);
        advertisement_service.HideBottomBanner();
    }

    private void CloseShop()
    {
        if (App.HasInstance)
            Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.ResourcesAlertDialog, false));
        customize_panel?.CloseImmidiate();
    }

    /// <summary>Any that the player lacks and could buy now.</summary>
    private void OfferGun()
    {
        if (gunItemContainer is null || gunsItemPrefab is null)
            return;
        gunItemContainer.Transform.DestroyChildren();
        var guns = (from product in productsData.gunItemsList
                    let gun = product.pack.type == RewardType.Item ? DBManager.itemTable.GetRecordById<ItemRecord>(product.pack.item?.id ?? 0) : null
                    where gun is { ItemType: DBItemType.WeaponUpgrade } && !UserDBManager.userInventory.HasItem(gun.id)
                    let offer = storeService.GetProductInfo(product.ProductID)
                    where offer.Available
                    select (gun, offer)).ToList();
        if (guns.Count == 0)
            return;
        var (item, sold) = guns[URandom.core.Range(0, guns.Count)];
        var card = gunsItemPrefab.Copy(gunItemContainer.Transform);
        (card.EnableInspect, card.EnableUpgrade, card.notShowBuyConfirmation) = (false, false, true);
        card.Init(item, out _, sold, null, (int)SkinClass.Glasses);
        card.OnItemBuyed = () =>
        {
            Dispatch(NotificationType.OnBuyInventoryItemInGame, BuyInventoryItemParams.Create([new BoughtItem { itemID = item.id, count = 1 }]));
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.KillScreenIAPConfirmation));
            card.Owner.Destroy();
        };
    }
}
