using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>
/// Sells a gun for real money in the middle of a match: one that the player lacks, another each time. The player gets it in hand at once.
/// </summary>
public sealed class GunOffer : DIBehaviour
{
    public ArsenalWeaponItem? gunsItemPrefab;

    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;

    protected override void OnEnable()
    {
        Transform.DestroyChildren();
        var guns = (from product in productsData.gunItemsList
                    let gun = product.pack.Record
                    where gun is { ItemType: DBItemType.WeaponUpgrade } && !UserDBManager.userInventory.HasItem(gun.id)
                    let offer = storeService.GetProductInfo(product.ProductID)
                    where offer.Available
                    select (gun, offer)).ToList();
        if (guns.Count == 0 || gunsItemPrefab is null)
            return;
        var (item, sold) = guns[URandom.core.Range(0, guns.Count)];
        var card = gunsItemPrefab.Copy(Transform);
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
