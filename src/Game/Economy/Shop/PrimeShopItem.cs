using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The card of the prime pack: every weapon, and the rank to use them. A player who has bought it doesn't see the card.</summary>
public sealed class PrimeShopItem : DIBehaviour
{
    /// <summary>A buyer of the pack gets at least this rank.</summary>
    private const int PrimeRank = 10;

    public Label? priceText;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly IStoreService storeService = null!;

    public IProductData? IAPData { get; private set; }

    /// <summary>The pack was paid but not unpacked, because the program was stopped in between.</summary>
    public static bool IsDue => UserDBManager.user.Current is { primeBought: true, primeStatus: false };

    /// <summary>Unpacks what was bought, one weapon a frame. May be stopped and begun again at any time, and gives nothing twice.</summary>
    public static IEnumerator ApplyPrimeRewards()
    {
        var app = App.Instance;
        app.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.WaitLoaderDialog, data: new object[] { "ids_prime_wait" }));
        var weapons = DBManager.itemTable
            .Where(static item => item.ItemType is not (DBItemType.WeaponCard or DBItemType.Ammo or DBItemType.Chest or DBItemType.ConvertHardToSoftCurrency))
            .Where(static item => DBManager.weaponUpgradeTable.GetRecordByItemId(item.id) is { upgradeLevel: 0 }).ToList();
        yield return null;
        foreach (var weapon in weapons.Where(static weapon => !UserDBManager.userInventory.HasItem(weapon.id)))
        {
            Belongings.Give(weapon, 1);
            yield return null;
        }
        UserDBManager.SaveTogether(static () =>
        {
            var user = UserDBManager.user.Current;
            if (DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(PrimeRank) is { } rank && user.playerRating < rank.raiting)
                UserDBManager.user.AddRating(rank.raiting - user.playerRating);
            user.primeStatus = true;
            user.Save();
        });
        app.Dispatch(NotificationType.PlayFabUpdateLocalStatistic, new NotificationParams(new object[] { Statistics.Rating, UserDBManager.user.Current.playerRating }));
        app.Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.WaitLoaderDialog, false));
        app.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.PrimeIAPConfirmation));
    }

    public void OnVIPButtonClick()
    {
        UISoundType.ClosePlayerProfile.Play();
        // On the app: the shop may be closed before all is unpacked.
        storeService.Offer(productsData.primePack.ProductID, () =>
        {
            App.Instance.StartRoutine(ApplyPrimeRewards());
            if (this.Exists())
                CheckIAPProducts();
        });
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
    }

    private void CheckIAPProducts()
    {
        IAPData = storeService.GetProductInfo(productsData.primePack.ProductID);
        Owner.SetActive(IAPData.Available && !UserDBManager.user.Current.primeBought);
        priceText.Write(IAPData.Available ? IAPData.PriceString : localeService.GetString("ids_not_available"));
    }
}
