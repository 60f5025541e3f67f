using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A case in the player's storage: how many there are and what it costs to open one, or a lock.</summary>
public sealed class CaseShopItem : DIBehaviour
{
    /// <summary>Of the case's record.</summary>
    public int caseId;

    /// <summary>The card fills itself. Otherwise the code that made it calls <see cref="Init"/>.</summary>
    public bool is_case;

    public Image? caseIcon, priceIcon, countBG;

    /// <summary>Takes the colour of the case's rarity.</summary>
    public Image? rarityImage;

    public Label? nameText, priceText, countText;
    public SceneObject? buyButton, lockObject;

    /// <summary>Says what the price is for, where it is a number.</summary>
    public SceneObject? openText;

    [Inject] private readonly IapProductsSettings productsData = null!;
    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly ILocaleService localeService = null!;

    public enum BuyButtonState
    {
        Availabel = 0,
        Unavailable = 1,
    }

    /// <summary>For the list that it stands in.</summary>
    public event Action? OnCaseBuyed;

    /// <summary>The player owns such a case, or it is one that everybody can open, for a video or in the lobby.</summary>
    public bool CanBeOpened => Box is { } box
        && (box.ChestType == ChestType.AdChest || caseId == ChestsData.Instance.GetChestByRarity(ItemRarity.Rare) || UserDBManager.userInventory.HasItem(box.idItem));

    private ChestRecord? Box => DBManager.chestTable.GetRecordById<ChestRecord>(caseId);

    /// <summary>A card whose case isn't to be had removes itself.</summary>
    public void Init()
    {
        App.Inject(this);
        if (Box is not { item: { ItemType: DBItemType.Chest, isHidden: false } item } box)
        {
            Owner.Destroy();
            return;
        }
        UserDBManager.user.Current.RemoveNewUnlockedItem = item.id;
        Dispatch(NotificationType.NewItemsChanged);
        var count = UserDBManager.userInventory.GetItemCount(item.id);
        var canBeOpened = CanBeOpened;
        caseIcon?.Sprite = World.Content.Load<Sprite>(box.chestIcon);
        caseIcon?.Color = canBeOpened ? Color.White : new Color(0.42f, 0.47f, 0.58f);
        rarityImage?.Color = RarityColors.Instance.GetColorByType(item.ItemRarity).WithAlpha(canBeOpened ? 0.6f : 0.2f);
        nameText.Write(localeService.GetItemName(item));
        countText.Write(count > 0 ? string.Create(CultureInfo.InvariantCulture, $"x{count}") : "");
        countBG.SafeGetSceneObject().SafeSetActive(count > 0);
        SetButtonState(canBeOpened ? BuyButtonState.Availabel : BuyButtonState.Unavailable);
        if (canBeOpened)
            ShowPrice(item);
    }

    public void SetButtonState(BuyButtonState state)
    {
        if (buyButton is null)
            return;
        buyButton.SetActive(state == BuyButtonState.Availabel);
        lockObject.SafeSetActive(state == BuyButtonState.Unavailable);
    }

    public void OnBuyClick()
    {
        UISoundType.DefaultButtonClick.Play();
        new CaseOpeningData(caseId) { ShowsUnlock = CanBeOpened }.Show();
    }

    public void OnLockButtonClick() =>
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_link_account_error_title", "ids_case_unvaliable_body"));

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnItemDropedfromCase, (_, data) =>
        {
            if (data?.GetData is not object[] sent || sent is not [int opened, ..] || opened != caseId)
                return;
            Init();
            OnCaseBuyed?.Invoke();
        });
        if (is_case)
            Init();
    }

    private void ShowPrice(ItemRecord item)
    {
        var product = ItemProducts.Find(item, productsData, storeService);
        var isMoney = product is null && item.MoneyType != MoneyType.None;
        openText.SafeSetActive(isMoney || product is not null);
        priceIcon.SafeGetSceneObject().SafeSetActive(isMoney);
        priceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType(item.MoneyType);
        priceIcon?.Color = ResourcesConfigs.Instance.GetColorByType(item.MoneyType);
        priceText?.Color = isMoney ? ResourcesConfigs.Instance.GetColorByType(item.MoneyType) : Color.White;
        priceText.Write(
            isMoney ? item.Cost.ToString(CultureInfo.InvariantCulture)
            : product is null ? localeService.GetString("ids_watch_ad")
            : product.Available ? product.PriceString
            : localeService.GetString("ids_not_available"));
    }
}
