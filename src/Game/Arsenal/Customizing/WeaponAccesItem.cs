using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>A charm, crosshair or reticle that can be tried on.</summary>
public sealed class WeaponAccesItem : Component
{
    private const float SecondsToFirstClick = 0.3f;

    public Label? nameText;
    public Image? itemIcon;
    public CrosshairInspect? _crosshairInspect;

    /// <summary>Shown while it is tried on.</summary>
    public Image? activeView;

    public Image? priceIcon;
    public Label? priceText;

    /// <summary>Take the colour of its rarity.</summary>
    public Image[] rarityImages = [];

    private ILocaleService localeService = null!;
    private int weapon;

    /// <summary>Set by the block that it stands in.</summary>
    public Action<WeaponAccesItem>? OnClickAction { get; set; }

    public WeaponAccessoriesRecord? AccesRecord { get; private set; }

    /// <summary>What sells it for real money; null for what is sold for the game's.</summary>
    public IProductData? IAPData { get; private set; }

    /// <param name="inspectWeaponId">The weapon that it is for.</param>
    /// <param name="accesID">Of its record.</param>
    /// <param name="equpiItem">The weapon wears it, so it begins as the chosen one.</param>
    /// <param name="localeService">Finds its words.</param>
    /// <param name="iapData">See <see cref="IAPData"/>.</param>
    public void Init(int inspectWeaponId, int accesID, bool equpiItem, ILocaleService localeService, IProductData? iapData)
    {
        (this.localeService, IAPData, weapon) = (localeService, iapData, inspectWeaponId);
        Disable();
        AccesRecord = DBManager.weaponAccessoriesTable.GetRecordById<WeaponAccessoriesRecord>(accesID);
        if (AccesRecord is not { item: { } item })
            return;
        var isCrosshair = _crosshairInspect?.ShowItem(item) == true;
        itemIcon?.Owner.SetActive(!isCrosshair);
        if (!isCrosshair)
            itemIcon?.Sprite = ItemPictures.Icon(item);
        nameText.Write(localeService.GetItemName(item));
        foreach (var image in rarityImages)
            image.Color = RarityColors.Instance.GetColorByType(item.ItemRarity) with { A = image.Color.A };
        if (equpiItem)
            CallLater(OnClick, SecondsToFirstClick);
        UpdatePriceView(equpiItem);
    }

    public void UpdatePriceView(bool isEquiped)
    {
        if (AccesRecord is not { item: { } item })
            return;
        var currency = MoneyType.None;
        if (Equipment.IsOwnedFor(weapon, AccesRecord))
            priceText.Write(localeService.GetString(isEquiped ? "ids_equipped" : "ids_acquired"));
        else if (IAPData is { } product)
            priceText.Write(product.Available ? product.PriceString : localeService.GetString("ids_not_available"));
        else
        {
            currency = item.MoneyType;
            priceText.Write(item.Cost.ToString(CultureInfo.InvariantCulture));
        }
        priceText?.Color = isEquiped ? TileColors.Worn : TileColors.Plain;
        priceText?.Alignment = currency == MoneyType.None ? TextAlignment.Midline : TextAlignment.MidlineLeft;
        priceIcon?.Transform.Parent?.Owner.SetActive(currency != MoneyType.None);
        priceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType(currency);
        priceIcon?.Color = ResourcesConfigs.Instance.GetColorByType(currency);
    }

    /// <summary>For its button.</summary>
    public void OnClick()
    {
        activeView?.Enabled = true;
        OnClickAction?.Invoke(this);
    }

    /// <summary>Another one is tried on.</summary>
    public void Disable() => activeView?.Enabled = false;
}
