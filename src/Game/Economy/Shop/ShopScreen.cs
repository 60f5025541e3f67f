using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Sells money of the game and guns, on a page each.</summary>
public sealed class ShopScreen : BaseViewController
{
    /// <summary>Not a class of clothes: the card shows something else.</summary>
    private const int NoSkin = 6;

    public ArsenalMenu? menu;
    public MenuPanelItem? goldTab, cashTab, keysTab;
    public RectTransform? goldContainer, cashContainer, keysContainer, gunsContainer;

    public ShopItem? itemPrefab;
    public SubscribeShopItem? vipPrefab;
    public PrimeShopItem? primePrefab;
    public KeysADItem? keysAdPrefab;
    public ArsenalWeaponItem? gunPrefab;

    /// <summary>Ends the page of guns.</summary>
    public SceneObject? comingSoonPrefab;

    /// <summary>Shown instead of an empty shelf when the player owns all guns.</summary>
    public SceneObject? allGunsOwned;

    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;

    private readonly PageFilling filling = new();

    private bool isGunsLoaded;

    /// <param name="data">The <see cref="MoneyType"/> that the player wants; null for the first page.</param>
    public override void InitWithData(object? data)
    {
        var tab = data is null ? goldTab : (MoneyType)Convert.ToInt32(data, CultureInfo.InvariantCulture) switch
        {
            MoneyType.SoftCurrency => cashTab,
            MoneyType.KeysCurrency => keysTab,
            _ => goldTab,
        };
        // The menu opens its first page by itself.
        menu?.ItemsData = [.. menu.ItemsData.OrderBy(page => page.Item != tab)];
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.NewItemsChanged, RemoveOwnedGuns);
    }

    public void LoadGoldItems() => Fill(goldContainer, to => AddMoney(to, productsData.goldItemsList, static (card, product) => card.Init(product)));

    public void LoadCashItems() => Fill(cashContainer, to => AddMoney(to, ShopItemsData.Instance.cashItems, static (card, exchange) => card.Init(exchange)));

    public void LoadKeysItems() => Fill(keysContainer, to => AddMoney(to, ShopItemsData.Instance.keysItems, static (card, exchange) => card.Init(exchange), keysAdPrefab));

    /// <summary>Does nothing once they are there, as nothing but a purchase changes them.</summary>
    public void LoadGunsItems()
    {
        if (!isGunsLoaded)
            Fill(gunsContainer, AddGuns);
    }

    private void ReloadGunsItems(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is not true)
            return;
        isGunsLoaded = false;
        LoadGunsItems();
    }

    private void Fill(RectTransform? container, Func<RectTransform, IEnumerator> add) => filling.Start(this, container, add);

    /// <summary>One card in each step, as all that add cards do, so that a long page doesn't hold the game up.</summary>
    private IEnumerator AddMoney<T>(RectTransform container, List<T> sold, Action<ShopItem, T> show, KeysADItem? free = null)
    {
        vipPrefab?.Copy(container);
        yield return Wait.FixedStep;
        if (free is not null)
        {
            free.Copy(container);
            yield return Wait.FixedStep;
        }
        foreach (var one in sold)
        {
            show(itemPrefab!.Copy(container), one);
            yield return Wait.FixedStep;
        }
        primePrefab?.Copy(container);
        Canvas.LayOutNow();
    }

    private IEnumerator AddGuns(RectTransform container)
    {
        var guns = from product in productsData.gunItemsList
                   where product.pack.item is not null
                   let level = DBManager.weaponUpgradeTable.GetRecordByItemId(product.pack.item!.id)
                   where level is not null
                   orderby level.Power
                   select (product, level);
        foreach (var (product, level) in guns)
        {
            if (storeService.GetProductInfo(product.ProductID) is { Available: true } sold && !UserDBManager.userInventory.HasItem(level.idItem))
                AddGun(container, DBManager.itemTable.GetRecordById<ItemRecord>(level.idItem)!, sold);
            yield return Wait.FixedStep;
        }
        primePrefab?.Copy(container);
        yield return Wait.FixedStep;
        comingSoonPrefab?.Copy(container);
        // Not before: a page that was hidden while it was being filled begins anew.
        isGunsLoaded = true;
        TellWhetherAllAreOwned();
        Canvas.LayOutNow();
        Unsubscribe(NotificationType.OnIAPInitializedResult, ReloadGunsItems);
        if (!storeService.IsInitialized())
            Subscribe(NotificationType.OnIAPInitializedResult, ReloadGunsItems);
    }

    private void TellWhetherAllAreOwned() => allGunsOwned.SafeSetActive(
        isGunsLoaded && storeService.IsInitialized() && gunsContainer?.Owner is { } page && page.GetInChildren<ArsenalWeaponItem>() is null && page.GetInChildren<PrimeShopItem>() is null);

    private void AddGun(RectTransform container, ItemRecord gun, IProductData sold)
    {
        var card = gunPrefab!.Copy(container);
        card.EnableUpgrade = false;
        card.Init(gun, out _, sold, null, NoSkin);
    }

    /// <summary>Also those of the prime pack.</summary>
    private void RemoveOwnedGuns(NotificationType type, NotificationParams? sent)
    {
        foreach (var card in gunsContainer?.Owner.GetAllInChildren<ArsenalWeaponItem>() ?? [])
            if (card.ItemRecord is { } gun && UserDBManager.userInventory.HasItem(gun.id))
                card.Owner.Destroy();
        TellWhetherAllAreOwned();
    }
}
