using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Arsenal;

public abstract partial class ArsenalItem
{
    /// <summary>Shows what a click does: buy at a price, equip, or nothing for what is worn.</summary>
    /// <param name="isEquiped">The player wears the item.</param>
    /// <param name="onlyView">Also of a card that shows no item.</param>
    public void UpdatePriceView(bool isEquiped, bool onlyView)
    {
        if (ItemRecord is not { } item)
        {
            if (onlyView)
                ShowOwned(isEquiped);
            return;
        }
        Face.loadingWheel.SafeSetActive(iap_data is { Initialized: false } && !IsOwned);
        Face.buyButton.SafeSetActive(IsOwned && IsConsumable && !is_ingame);
        if (!IsOwned)
            ShowPrice(item);
        else if (is_ingame && Belongings.ChargesOf(item) is { } charge)
            ShowPrice(charge);
        else
            ShowOwned(isEquiped);
        UpdateView();
    }

    /// <summary>Writes how many charges of the item the player has.</summary>
    protected void ShowCharges(Label? count)
    {
        if (count is null || ItemRecord is not { } item || Belongings.ChargesOf(item) is not { } charge)
            return;
        count.Transform.Parent?.Owner.SetActive(IsOwned);
        count.Text = string.Create(CultureInfo.InvariantCulture, $"x{UserDBManager.userInventory.GetItemCount(charge.id)}");
    }

    private void ShowOwned(bool isEquiped)
    {
        var color = (IsPremium, isEquiped) switch
        {
            (true, true) => Face.premEquipTextColor,
            (true, false) => Face.premUnequipTextColor,
            (false, true) => Face.equipTextColor,
            (false, false) => Face.unequipTextColor,
        };
        Face.ShowPrice(localeService.GetString(isEquiped ? "ids_equipped" : "ids_equip"), color);
        Face.ShowButton(IsPremium, canPress: !isEquiped);
    }

    private void ShowPrice(ItemRecord sold)
    {
        if (iap_data is { } product)
            Face.ShowPrice(product.Available ? product.PriceString ?? "" : localeService.GetString("ids_not_available"), Face.premUnequipTextColor);
        else
            Face.ShowPrice(sold.Cost.ToString(CultureInfo.InvariantCulture), Face.unequipTextColor, sold.MoneyType);
        Face.ShowButton(IsPremium, canPress: true);
    }

    /// <summary>The store knows its prices now, and may sell what was thought to be sold for the game's money.</summary>
    private void OnIAPInitialized(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is not true || ItemRecord is not { } item)
            return;
        iap_data = FindProduct(item) ?? iap_data;
        Redraw();
    }

    private Services.IProductData? FindProduct(ItemRecord item) => ItemProducts.Find(item, productsData, storeService);
}
