using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>
/// The card of an item of the catalogue: what it is and costs, and the ways to buy it, wear it and look closer. What it looks like lies in the
/// <see cref="CardFace"/> on its object. Cards come from a pool, so <see cref="Init"/> tells one anew what it shows.
/// </summary>
public abstract partial class ArsenalItem : DIBehaviour
{
    /// <summary>Stands in a match, where a click buys a charge instead of equipping.</summary>
    public bool is_ingame;

    /// <summary>Says nothing when something was bought.</summary>
    public bool notShowBuyConfirmation;

    /// <summary>Whether the card leads to the inspection and to the levels. To switch it off, set it before <see cref="Init"/>.</summary>
    public bool EnableInspect = true, EnableUpgrade = true;

    [Inject] protected readonly ILocaleService localeService = null!;
    [Inject] protected readonly IPlayerDataService playerDataService = null!;
    [Inject] protected readonly INetService net_service = null!;
    [Inject] protected readonly IStoreService storeService = null!;
    [Inject] protected readonly IapProductsSettings productsData = null!;

    private IProductData? iap_data;

    public enum ViewType
    {
        Normal = 0,

        /// <summary>Sold for real money.</summary>
        Premium = 1,
    }

    public ItemRecord? ItemRecord { get; set; }

    /// <summary>A card that only shows how cards work.</summary>
    public bool IsDummyItem { get; set; }

    /// <summary>Told after each purchase on this card.</summary>
    public Action? OnItemBuyed { get; set; }

    public bool IsEquiped => ItemRecord is { } item && Equipment.IsWorn(item);

    public Button? EquipButton => Face.equipButton;

    /// <summary>Bought in units, which a match uses up.</summary>
    protected bool IsConsumable => ItemRecord is { } item && Belongings.ChargesOf(item) is not null;

    protected bool IsOwned => ItemRecord is { } item && UserDBManager.userInventory.HasItem(item.id);

    protected CardFace Face => field ??= Get<CardFace>() ?? throw new InvalidOperationException($"{this} has no face.");

    private bool IsPremium => iap_data is not null;

    /// <summary>Shows an item.</summary>
    /// <param name="record">The item.</param>
    /// <param name="isEquip">The player wears it.</param>
    /// <param name="iapData">What sells it for real money; null for what is sold for the game's.</param>
    /// <param name="productsData">Not needed: the card knows the products.</param>
    /// <param name="skin_class">A <see cref="SkinClass"/>, and 6 for what is no skin.</param>
    public void Init(ItemRecord record, out bool isEquip, IProductData? iapData, IapProductsSettings? productsData, int skin_class)
    {
        App.Inject(this);
        (ItemRecord, iap_data) = (record, iapData);
        Owner.SetActive(true);
        isEquip = IsEquiped;
        Redraw();
    }

    public void Redraw() => Draw(IsPremium ? ViewType.Premium : ViewType.Normal);

    public void Draw(ViewType viewType)
    {
        if (ItemRecord is not { } item)
            return;
        Face.ShowKind(viewType == ViewType.Premium);
        Face.hiddenContent.SafeSetActive(!item.isHidden);
        Face.comingSoonObject.SafeSetActive(item.isHidden);
        SetActiveInspectButton(true);
        UpdateItemInfo();
        Face.skillManager?.InitSkills(item);
        UpdatePriceView(IsEquiped, false);
        if (IsEquiped)
            OnArsenalOnClickSuccess(isResetToggle: true);
        if (!EnableInspect)
            ForgetThatItIsNew(item);
        ReloadToggleLobby(false);
    }

    /// <summary>Renews what may have changed while the card was away.</summary>
    public void UpdateItemInfo()
    {
        if (ItemRecord is not { } item)
            return;
        var look = ItemLook.Of(item, localeService);
        Face.Show(look);
        Face.SetShine(ShineOf(item, look.Rarity), isOnIcon: item.ItemType != DBItemType.Skin);
        Face.ShowLock(!IsOwned && !IsPremium && playerDataService.Rank < item.requiredRank ? item.requiredRank : null);
        SetActiveUpgradeButton(IsOwned && look.Levels > 1);
        CheckNewItemOrUpgrade(item);
        DrawStats();
    }

    public void SetActiveUpgradeButton(bool isActive) => Face.upgradeButton.SafeSetActive(EnableUpgrade && isActive);

    public void SetActiveInspectButton(bool isActive) => Face.inspectButton.SafeSetActive(EnableInspect && isActive);

    /// <summary>Wears the item, which the player owns.</summary>
    protected virtual void EquipItem()
    {
        if (ItemRecord is { } item)
            Equipment.Wear(item, net_service);
    }

    protected abstract void DrawStats();

    /// <summary>Runs whenever something about the player has changed.</summary>
    protected abstract void UpdateView();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.WeaponUpgradeChanged, OnWeaponUpgradeChanged);
        Subscribe(NotificationType.OnIAPInitializedResult, OnIAPInitialized);
        Subscribe(NotificationType.ArsenalForceClick, (_, _) => ShowWhetherWorn());
        Subscribe(NotificationType.OnEquipToLobbyDraw, (_, _) => ReloadToggleLobby(false));
        if (drawInLobbyToggle?.Get<CustomCheckbox>() is { } checkbox)
            checkbox.onClick = ShowEquipPopup;
    }

    protected override void OnEnable()
    {
        playerDataService.playerDataBinding += OnPlayerDataChanged;
        UpdateItemInfo();
        ShowWhetherWorn();
    }

    protected override void OnDisable()
    {
        playerDataService.playerDataBinding -= OnPlayerDataChanged;
        Face.content.SafeSetActive(false);
        SetVisibility(VisiblityType.Hidden);
    }

    protected override void OnFrame() => UpdateVisiblity();

    protected void OnArsenalOnClickSuccess(bool isResetToggle) =>
        Dispatch(NotificationType.ArsenalOnClickSuccess, new NotificationParams(new object[] { ItemRecord?.id ?? 0, isResetToggle }));

    private void ShowWhetherWorn()
    {
        UpdatePriceView(IsEquiped, false);
        ReloadToggleLobby(false);
    }

    private void OnPlayerDataChanged()
    {
        if (ItemRecord is not null)
            UpdateView();
    }

    private void OnWeaponUpgradeChanged(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is object[] and [int before, int now] && ItemRecord?.id == before)
            ItemRecord = DBManager.itemTable.GetRecordById<ItemRecord>(now);
    }

    private ImageFXPack? ShineOf(ItemRecord item, ItemRarity rarity)
    {
        var shines = ImageMatFXData.Instance;
        return shines.GetUniqFXPackByItemId(item.id) ?? (IsPremium ? shines.GetPremiumItemFX : shines.GetFXByItemRarity(rarity));
    }
}
