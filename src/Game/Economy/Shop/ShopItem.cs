using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A card with something to buy.</summary>
public sealed class ShopItem : Component
{
    public Image? itemIcon;
    public Label? nameText;
    public Label? countText;

    public void Init(ResourceProductSettings setting)
    {
        if (itemIcon.Exists())
            (itemIcon.Sprite, itemIcon.Color) = (setting.Icon, ResourcesConfigs.Instance.GetColorByType(setting.SellCurrency));
        nameText.Write(LocaleService.Current?.GetProductName(setting.productId, setting.DisplayName));
        countText.Write(setting.SellCount.ToString("N0", CultureInfo.InvariantCulture));
    }
}
