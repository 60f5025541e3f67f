/*
 * Slides in for one weapon and lists the kill counters that can be fitted to it. Open finds the
 * weapon's record, switches the lobby to a first-person view of the weapon and has ListCounters
 * build a tile per counter. Each tile reports back through two events: Select previews its counter
 * on the model, and OnClickItem either fits a bought one or offers it in the store. Fitting and a
 * finished purchase both end in ShowFitted, which moves the worn mark and drops the preview. Close
 * also drops previews and announces the state None.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Sells the counters of kills that can be fitted to an inspected weapon.</summary>
public sealed class StatTracksPanel : DIBehaviour
{
    /// <summary>What slides.</summary>
    public RectTransform? mainContainer;

    public StatTrackBuyItem? itemPrefab;
    public SceneObject? container;

    /// <summary>Reference pixels: where the panel hangs while it is closed and open.</summary>
    public float _closePositionY, _openPositionY;

    public float _timeOpenClose = 0.2f;

    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private WeaponUpgradeRecord? weaponUpgradeRecord;
    /// <summary>
    /// The fitted tile and the tile being previewed. Both point into container, so ListCounters
    /// clears them along with its children.
    /// </summary>
    private StatTrackBuyItem? equipedItem, selectedItem;
    private TapsBeside? taps;

    public bool IsOpen { get; private set; }

    /// <summary>
    /// Gives 0 before the first Open or when no record was found.
    /// </summary>
    private int WeaponId => weaponUpgradeRecord?.idWeapon ?? 0;

    private int Kills => playerDataService.WeaponsKills.GetValueOrDefault(WeaponId);

    /// <param name="currentWeaponItemId">The item of any level of the weapon.</param>
    public void Open(int currentWeaponItemId)
    {
        App.Inject(this);
        weaponUpgradeRecord = DBManager.weaponUpgradeTable.GetRecordByItemId(currentWeaponItemId);
        IsOpen = true;
        // Taps are heard only once the slide has ended, so a tap during the motion doesn't close
        // the panel. Without a mainContainer there is no slide and taps are never heard.
        Slide(_openPositionY)?.OnEnd(() => (taps ??= new TapsBeside(mainContainer!, Close)).IsHeard = true);
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.FirstPersonCamera));
        Dispatch(NotificationType.CreateWeaponInFirstPersonMainMenu, new NotificationParams(currentWeaponItemId));
        Dispatch(NotificationType.SetCustomizePanelState, SetCustomizePanelStateParams.Get(null, CustomizePanel.State.Charms));
        ListCounters();
    }

    public void Close()
    {
        // A repeated call must not drop previews or announce None again.
        if (!IsOpen)
            return;
        IsOpen = false;
        Slide(_closePositionY);
        taps?.IsHeard = false;
        DropPreviews();
        Dispatch(NotificationType.SetCustomizePanelState, SetCustomizePanelStateParams.Get(null, CustomizePanel.State.None));
    }

    protected override void OnDestroy()
    {
        // The handler hangs on the input module and not on this panel, so it has to be taken off
        // here.
        taps?.IsHeard = false;
        base.OnDestroy();
    }

    private static void DropPreviews()
    {
        World.Current.Find<LobbyPlayerInspect>()?.ResetAccesories();
        World.Current.Find<OrbitWeaponCustomize>()?.ResetModel();
    }

    private void ListCounters()
    {
        if (container is null || itemPrefab is null)
            return;
        container.Transform.DestroyChildren();
        (equipedItem, selectedItem) = (null, null);
        var own = UserDBManager.userWeapons.GetRecordByWeaponId(WeaponId);
        foreach (var track in WeaponStatTracksData.Instance.GetStatTracks)
        {
            // A counter without an item, or whose item isn't in the table, gets no tile.
            if (track.Item is not { id: var id } || DBManager.itemTable.GetRecordById<ItemRecord>(id) is not { } item)
                continue;
            var tile = itemPrefab.Copy(container.Transform);
            tile.Owner.Name = item.name;
            // The comparison with true turns a missing weapon record into false, so everything
            // counts as not bought.
            var isBought = own?.PurchasedStatTracksIDs.Contains(id) == true;
            // A bought counter gets no product, which leaves it nothing to sell.
            var product = isBought ? null : ItemProducts.Find(item, productsData, storeService);
            tile.SetRecord(id);
            tile.SetIAPProduct(product);
            tile.SetName(localeService.GetItemName(item));
            // The price is empty without a product, the store's own text when the product is
            // available, and a notice otherwise. For a bought counter SetPriceView ignores it and
            // writes a word instead.
            tile.SetPriceView(isBought, own?.equipStatTrackId == id, product is null ? "" : product.Available ? product.PriceString ?? "" : localeService.GetString("ids_not_available"));
            tile.SetBackgroundColor(RarityColors.Instance.GetColorByType(item.ItemRarity));
            tile.SetOutlineVisible(item.ItemRarity != ItemRarity.Common);
            tile.SetOutlineColor(RarityColors.Instance.GetSubColorByType(item.ItemRarity));
            tile.SetNumbersColor(track.NumbersColor);
            // A bought counter shows the weapon's real kills, any other the sample number from its
            // data.
            tile.SetNumbers(isBought ? Kills : track.DefaultNumbers);
            // SetPriceView has already marked this tile as selected, so only the fields are left
            // to set.
            if (own?.equipStatTrackId == id)
                equipedItem = selectedItem = tile;
            tile.OnBuy += OnClickItem;
            tile.OnSelect += Select;
        }
    }

    private void OnClickItem(StatTrackBuyItem tile, StatTrackBuyItem.StatTrackOperationType operation)
    {
        if (tile.GetRecord is not { id: var counter })
            return;
        // Kept for the purchase callback, since WeaponId may name another weapon by the time it
        // runs.
        var weapon = WeaponId;
        if (operation == StatTrackBuyItem.StatTrackOperationType.Equip)
        {
            Equipment.FitCounter(weapon, counter);
            ShowFitted(tile);
        }
        else if (tile.GetIAPProduct is { Available: true } product)
        {
            UISoundType.DefaultButtonClick.Play();
            storeService.Offer(product.ProductId, () => OnBought(weapon, counter), purpose: weapon.ToString(CultureInfo.InvariantCulture));
        }
    }

    /// <summary>
    /// Shows the result of a purchase. The store has fitted the counter already, and the panel may be closed by now or show another weapon.
    /// </summary>
    private void OnBought(int weapon, int counter)
    {
        // Sent through App.Instance and ahead of the check, so the player gets the notice even if
        // this panel no longer exists.
        App.Instance.Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_arsenal", "ids_buy_complete"));
        if (!this.Exists() || weapon != WeaponId || container?.GetAllInChildren<StatTrackBuyItem>().Find(tile => tile.GetRecord?.id == counter) is not { } bought)
            return;
        bought.SetIAPProduct(null);
        bought.SetNumbers(Kills);
        ShowFitted(bought);
    }

    private void ShowFitted(StatTrackBuyItem tile)
    {
        // The counter worn before stays bought, so it goes back to offering "equip". The price can
        // be empty because SetPriceView uses it only for unbought counters.
        if (equipedItem.Exists() && equipedItem != tile)
            equipedItem.SetPriceView(true, false, "");
        if (selectedItem.Exists() && selectedItem != tile)
            selectedItem.UnselectItem();
        equipedItem = selectedItem = tile;
        tile.SetPriceView(true, true, "");
        DropPreviews();
    }

    private void Select(StatTrackBuyItem tile)
    {
        // Unselecting comes first, so tapping the selected tile again still leaves it marked.
        if (selectedItem.Exists())
            selectedItem.UnselectItem();
        selectedItem = tile;
        tile.SelectItem();
        UISoundType.InspectArsenalItem.Play();
        World.Find<LobbyPlayerInspect>()?.UpdateModelByType(WeaponAccessoriesType.StatTrak, tile.GetRecord?.id ?? 0);
    }

    private Tween? Slide(float to)
    {
        if (mainContainer is null)
            return null;
        // Ends a slide still under way, so that opening and closing don't pull the container in
        // two directions.
        Tween.Stop(mainContainer);
        return mainContainer.TweenAnchoredPosition(mainContainer.AnchoredPosition with { Y = to }, _timeOpenClose);
    }
}
