using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>A counter of kills that can be bought for a weapon.</summary>
public sealed class StatTrackBuyItem : StatTrackView
{
    /// <summary>Shown while it is tried on.</summary>
    public Image? selectView;

    public Label? priceText;

    /// <summary>Buys or equips. Gone once it is worn.</summary>
    public SceneObject? equipButton;

    [Inject] private readonly ILocaleService localeService = null!;

    private bool isSelected, isEquiped, hasItem;

    public event Action<StatTrackBuyItem, StatTrackOperationType>? OnBuy;

    public event Action<StatTrackBuyItem>? OnSelect;

    public enum StatTrackOperationType
    {
        Buy = 0,
        Equip = 1,
    }

    /// <summary>What sells it; null for one that nobody sells, or that was bought for this weapon.</summary>
    public IProductData? GetIAPProduct { get; private set; }

    public ItemRecord? GetRecord { get; private set; }

    public void SetRecord(int itemId) => GetRecord = DBManager.itemTable.GetRecordById<ItemRecord>(itemId);

    public void SetIAPProduct(IProductData? product) => GetIAPProduct = product;

    /// <param name="hasItem">It was bought for this weapon.</param>
    /// <param name="isEquiped">The weapon wears it.</param>
    /// <param name="price">For one that wasn't bought.</param>
    public void SetPriceView(bool hasItem, bool isEquiped, string price)
    {
        App.Inject(this);
        (this.hasItem, this.isEquiped) = (hasItem, isEquiped);
        priceText.Write(hasItem ? localeService.GetString(isEquiped ? "ids_equipped" : "ids_equip") : price);
        priceText?.Color = isEquiped ? TileColors.Worn : TileColors.Plain;
        equipButton.SafeSetActive(!isEquiped);
        if (isEquiped)
            SelectItem();
        else
            UnselectItem();
    }

    public void SelectItem() => Mark(true);

    public void UnselectItem() => Mark(false);

    /// <summary>For the button that buys and equips.</summary>
    public void OnClick()
    {
        if (!isEquiped)
            OnBuy?.Invoke(this, hasItem ? StatTrackOperationType.Equip : StatTrackOperationType.Buy);
    }

    /// <summary>For the tile.</summary>
    public void OnSelectClick() => OnSelect?.Invoke(this);

    private void Mark(bool isChosen)
    {
        isSelected = isChosen;
        selectView?.Enabled = isSelected;
    }
}
